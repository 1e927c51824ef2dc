#include "game/screens/map/Conversation.h"

#include "engine/app/Time.h"
#include "engine/tasks/Wait.h"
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
    Say({line->isHero ? SpriteAtlasKey::SPRITE_HERO_ATLAS : SpriteAtlasKey::SPRITE_ENEMY_ATLAS, line->heroId},
        LocalizationUtils::GetTutorialLocalized(line->localizeKey));
    return true;
}

void Conversation::Say(SpriteRef speaker, std::string words)
{
    _portrait->SetSprite(std::move(speaker));
    _words->SetText(std::move(words));
    _words->ShowLetters(_shownLetters = 0);
    _timeToRead = Constant::SHOW_NEXT_TUT_DIALOG_DELAY_IN_MILLISECOND / 1000.0f;
    Object().SetActive(true);
}

Task<> Conversation::Tell(int32_t from, int32_t to)
{
    for (int32_t line = from; line <= to && Say(line); line++)
        co_await Until([this] { return !IsTextRunning(); }, Life());
    Hide();
}

void Conversation::ShowAll()
{
    _words->ShowLetters(_shownLetters = _words->LetterCount());
    _timeToRead = 0;
}

void Conversation::OnUpdate()
{
    if (_shownLetters < _words->LetterCount())
        _words->ShowLetters(++_shownLetters);
    else
        _timeToRead -= Time::Delta();
}
