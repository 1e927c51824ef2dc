/*
 * Plays one line of dialog: Say sets portrait and text with no letters shown, and OnUpdate reveals
 * them and then counts down the reading time. The line stays visible after that until Hide is
 * called.
 */
#include "game/screens/map/Conversation.h"

#include "engine/app/Time.h"
#include "game/config/ModeTables.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/modes/ModeConstant.h"
#include "game/player/DataManager.h"

bool Conversation::Say(int32_t dialogId)
{
    auto line = DataManager::Config().Find<TutorialDialogConfig>(dialogId);
    if (!line)
        return false;
    _portrait->SetSprite(
        {line->isHero ? SpriteAtlasKey::SPRITE_HERO_ATLAS : SpriteAtlasKey::SPRITE_ENEMY_ATLAS, line->heroId});
    // The text goes first, since the letters are counted on it.
    _words->SetText(LocalizationUtils::GetTutorialLocalized(line->localizeKey));
    _words->ShowLetters(_shownLetters = 0);
    _timeToRead = Constant::SHOW_NEXT_TUT_DIALOG_DELAY_IN_MILLISECOND / 1000.0f;
    Object().SetActive(true);
    return true;
}

void Conversation::ShowAll()
{
    _words->ShowLetters(_shownLetters = _words->LetterCount());
    _timeToRead = 0;
}

void Conversation::OnUpdate()
{
    // Time starts after the last letter: 40 letters take 40 frames before the countdown begins.
    if (_shownLetters < _words->LetterCount())
        _words->ShowLetters(++_shownLetters);
    else
        _timeToRead -= Time::Delta();
}
