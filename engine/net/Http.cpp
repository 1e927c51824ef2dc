/*
 * Runs HTTP requests without threads, on one shared curl multi handle. Send keeps a Request in its
 * own task, starts it and waits until isRunning falls. Poll moves the transfers on and hands each
 * result to Finish, which fills the answer and ends the run. Clear fails what is left and frees
 * the handle, so a later request makes a new one.
 */
#include "engine/net/Http.h"

#include "engine/app/Time.h"

#include <curl/curl.h>

namespace
{
constexpr int PATIENCE = 1000;  // milliseconds

CURLM* s_requests = nullptr;  // none until the first request
std::vector<struct Request*> s_running;

CURLM* Requests()
{
    // Curl's global setup runs once, but the multi handle is made again after Clear. If either
    // fails this returns null, which curl refuses in Start, and the answer keeps its default
    // outcome Failed.
    static const bool ready = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
    if (!s_requests && ready)
        s_requests = curl_multi_init();
    return s_requests;
}

// Lives in the task that waits for the answer. The destructor ends the request, whatever ended the task.
struct Request
{
    CURL* handle = curl_easy_init();
    curl_slist* headers = nullptr;
    size_t maxBodyBytes = 0;
    HttpAnswer answer;
    bool isRunning = false;

    Request(const std::string& url, const Http::Options& options) : maxBodyBytes(options.maxBodyBytes)
    {
        for (auto& header : options.headers)
            headers = curl_slist_append(headers, header.c_str());
        curl_easy_setopt(handle, CURLOPT_PRIVATE, this);
        curl_easy_setopt(handle, CURLOPT_URL, url.c_str());
        // Curl does not copy this list, so it is freed only after the handle.
        curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
        curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
        if (url.starts_with("http://127.0.0.1:"))  // no proxy knows the game's own services
            curl_easy_setopt(handle, CURLOPT_NOPROXY, "*");
        curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 0L);
        curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
        // Zero would mean no limit to curl, so a tiny timeout such as 0.0004 seconds becomes 1
        // millisecond instead of 0.
        curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, std::max(long(options.timeoutSeconds * 1000), 1L));
        curl_easy_setopt(handle, CURLOPT_FRESH_CONNECT, long(!options.reuseConnection));
        curl_easy_setopt(handle, CURLOPT_FORBID_REUSE, long(!options.reuseConnection));
        curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);
        curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &Request::Take);
    }
    // Curl holds the address of this object for its callbacks, so it must stay in one place.
    Request(const Request&) = delete;
    ~Request()
    {
        Stop();
        curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
    }

    void Start()
    {
        isRunning = curl_multi_add_handle(Requests(), handle) == CURLM_OK;
        if (isRunning)
            s_running.push_back(this);
    }
    void Stop()
    {
        if (!std::exchange(isRunning, false))
            return;
        curl_multi_remove_handle(s_requests, handle);
        std::erase(s_running, this);
    }
    void Finish(CURLcode result)
    {
        Stop();
        if (result == CURLE_OK)
        {
            long status = 0;
            curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
            answer.outcome = HttpAnswer::Outcome::Done;
            answer.status = int(status);
            return;
        }
        bool late = result == CURLE_OPERATION_TIMEDOUT;
        answer = {late ? HttpAnswer::Outcome::TimedOut : HttpAnswer::Outcome::Failed, 0, ""};
    }

    // Returning less than it was given ends the request: the body has become too large.
    static size_t Take(const char* data, size_t size, size_t count, Request* request)
    {
        std::string& body = request->answer.body;
        // The body never exceeds the limit, so the subtraction cannot wrap. With a limit of 10 and
        // 8 bytes held, 2 more fit and 3 end the request as Failed.
        if (size * count > request->maxBodyBytes - body.size())
            return 0;
        body.append(data, size * count);
        return size * count;
    }
};

Task<HttpAnswer> Send(std::string url, std::optional<std::string> form, Http::Options options, CancelToken token)
{
    Request request(url, options);
    if (form)
    {
        // The size must come first, since COPYPOSTFIELDS copies that many bytes at once.
        curl_easy_setopt(request.handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(form->size()));
        curl_easy_setopt(request.handle, CURLOPT_COPYPOSTFIELDS, form->c_str());
    }
    request.Start();
    // A cancellation leaves through here, and the destructor of the request then ends the
    // transfer.
    co_await Until([&] { return !request.isRunning; }, token);
    co_return std::move(request.answer);
}

std::string Escape(const std::string& text)
{
    std::unique_ptr<char, decltype(&curl_free)> escaped(curl_easy_escape(nullptr, text.data(), int(text.size())),
                                                        curl_free);
    return escaped ? escaped.get() : "";
}
}

Task<HttpAnswer> Http::Get(std::string url, Options options, CancelToken token)
{
    return Send(std::move(url), std::nullopt, std::move(options), std::move(token));
}

Task<HttpAnswer> Http::PostForm(std::string url, std::vector<std::pair<std::string, std::string>> fields,
                                Options options, CancelToken token)
{
    std::string form;
    // Escaping keeps separators inside values apart from those between fields: a with x&y and b
    // with 1 give a=x%26y&b=1.
    for (auto& [name, value] : fields)
        form += (form.empty() ? "" : "&") + Escape(name) + "=" + Escape(value);
    return Send(std::move(url), std::move(form), std::move(options), std::move(token));
}

void Http::Poll()
{
    if (s_running.empty())
        return;
    int left = 0;
    curl_multi_perform(s_requests, &left);
    // Runs that can be repeated wait for all answers, so that these come in the same frame each time.
    while (left > 0 && Time::IsCountedByFrames())
    {
        // Sleeps until there is traffic or PATIENCE has passed. The loop ends because each request
        // has a timeout.
        curl_multi_poll(s_requests, nullptr, 0, PATIENCE, nullptr);
        curl_multi_perform(s_requests, &left);
    }
    while (CURLMsg* message = curl_multi_info_read(s_requests, &left))
    {
        if (message->msg != CURLMSG_DONE)
            continue;
        // Copied out before Finish, because the message is not valid once its handle has been
        // removed.
        CURLcode result = message->data.result;
        Request* request = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &request);
        request->Finish(result);
    }
}

void Http::Clear()
{
    // Finish takes the request out of s_running through Stop, so the list shrinks until it is
    // empty.
    while (!s_running.empty())
        s_running.back()->Finish(CURLE_ABORTED_BY_CALLBACK);
    if (s_requests)
        curl_multi_cleanup(std::exchange(s_requests, nullptr));
}
