/*
 * Holds the questions in memory, together with the player's votes on them. Loading takes them from
 * a file on the device if its version is the one that the server has named, else it downloads
 * them, removes useless ones and may write the file for the next time. Lookups and the search
 * return pointers into the loaded topics, so these are good only until another load replaces the
 * topics.
 */
#include "sdk/support/SupportQuestions.h"

#include "base/Text.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/support/SupportServer.h"
#include "sdk/texts/Localization.h"

#include <set>

namespace ZandorraSDK {

// As they lie on the device.
RECORD(KeptFaq, Record, (int32_t) modified, (List<Topic>) topics);

// Of several questions with one id, the first counts. A question without an answer would lead nowhere: true
// if there was one.
static bool RemoveUseless(List<Topic>& topics)
{
    // One set for all topics: an id from an earlier topic also removes the question from a later
    // one.
    std::set<std::string> known;
    bool isDamaged = false;
    for (Topic& topic : topics) {
        topic.questions.RemoveWhere([&](const Question& question) {
            isDamaged |= question.article.empty();
            // The empty answer is checked first, so that such a question doesn't take up its id.
            // If the first "q7" has no answer and the second has one, the second stays.
            return question.article.empty() || !known.insert(question.id).second;
        });
    }
    return isDamaged;
}

Task<ServerResult> SupportQuestions::Load(Faq faq)
{
    KitFile file{.name = fmt::format("Support/FAQ_{}.byte", _texts->GetLanguage())};
    const FaqAddress& address = *faq.faqData;
    // Without a version there is nothing to compare a file with, so it is neither read nor
    // written.
    bool isKept = faq.isNeedCache && address.modified;
    if (isKept) {
        auto kept = co_await _files->ReadLater<KeptFaq>(file);
        if (kept && kept->modified == *address.modified && !kept->topics.empty()) {
            _topics = std::move(kept->topics);
            co_return {};
        }
    }
    // Checked only here, because a fitting file on the device needs no address.
    if (address.url.empty()) {
        ZandorraDebug::LogWarning("SUPPORT", "FAQ data is null!");
        co_return {.errorType = ServerResponseErrorType::ParseError};
    }
    auto answer = co_await _server->LoadFaq(address.url);
    if (answer.IsError())
        co_return answer;
    bool isDamaged = RemoveUseless(answer.data);
    _topics = std::move(answer.data);
    if (isKept && !isDamaged) // else the next visit asks for them again
        _files->Write(file, KeptFaq{.modified = *address.modified, .topics = _topics});
    co_return {};
}

// --- What is in them

const Question* SupportQuestions::Find(const String& id) const
{
    const Topic* topic = TopicOf(id);
    // `TopicOf` has just found the id in this topic, so the search can't miss and its result may
    // be dereferenced.
    return topic ? &*std::ranges::find(topic->questions, id, &Question::id) : nullptr;
}

const Topic* SupportQuestions::TopicOf(const String& questionId) const
{
    auto has = [&](const Topic& topic) {
        return std::ranges::find(topic.questions, questionId, &Question::id) != topic.questions.end();
    };
    auto topic = std::ranges::find_if(_topics, has);
    return topic == _topics.end() ? nullptr : &*topic;
}

std::vector<const Question*> SupportQuestions::Search(std::string_view words) const
{
    // If nothing is left after trimming, each text contains it and all questions are found.
    std::string sought = ToLower(Trim(words)); // keyboards add a space behind a word
    // The words count as one piece: "lost account" doesn't find "account lost".
    auto has = [&](std::string_view text) { return ToLower(text).find(sought) != std::string::npos; };
    std::vector<const Question*> found;
    for (const Topic& topic : _topics) {
        for (const Question& question : topic.questions) {
            if (has(question.title) || has(question.keywords))
                found.push_back(&question);
        }
    }
    return found;
}

std::optional<bool> SupportQuestions::IsHelpful(const String& questionId) const
{
    auto vote = _votes.find(questionId);
    return vote == _votes.end() ? std::nullopt : std::optional(vote->second);
}

void SupportQuestions::TakeBackVote(const String& questionId)
{
    _votes.erase(questionId);
}

void SupportQuestions::Vote(const String& questionId, bool isHelpful)
{
    // A second vote replaces the first one here, and the server hears of both.
    _votes[questionId] = isHelpful;
    _server->Tell(questionId, isHelpful ? QuestionNews::Liked : QuestionNews::Disliked);
}

}
