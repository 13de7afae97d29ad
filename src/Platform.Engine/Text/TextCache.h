#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "Platform.Engine/Text/Font.h"

namespace Platform {

// The settings that a cached result depends on, besides the text and its font.
struct TextTerms {
    bool Rich = false, Wrap = false;
    int Size = 0, SmallestSize = 0;
    float Width = 0, Height = 0;
    friend bool operator==(const TextTerms&, const TextTerms&) = default;
};

struct TextQuery {
    std::string_view Text;
    const Font* Face;
    TextTerms Terms;
};

// A cache of results for texts. It removes results that were not used for a long time.
template <class Value>
class TextCache {
public:
    // Returns the cached result. If there is none, calls `make` first. The reference is valid until the next call.
    template <class Make>
    Value& Get(const TextQuery& query, const std::shared_ptr<const Font>& face, Make&& make) {
        if (const auto found = recent.find(query); found != recent.end()) return found->second;
        if (const auto found = earlier.find(query); found != earlier.end()) {
            auto node = earlier.extract(found);
            MakeRoom();
            return recent.insert(std::move(node)).position->second;
        }
        Value value = make();
        MakeRoom();
        return recent.emplace(Key{std::string(query.Text), face, query.Terms}, std::move(value)).first->second;
    }
    void Clear() {
        recent.clear();
        earlier.clear();
    }

private:
    struct Key {
        std::string Text;
        std::shared_ptr<const Font> Face;  // kept alive, so that no other font gets its address
        TextTerms Terms;
        operator TextQuery() const { return {Text, Face.get(), Terms}; }
    };
    struct Hash {
        using is_transparent = void;
        std::size_t operator()(const TextQuery& query) const {
            std::size_t hash = std::hash<std::string_view>()(query.Text);
            const auto add = [&](std::size_t value) { hash = (hash ^ value) * 0x9E3779B97F4A7C15u; };
            add(reinterpret_cast<std::size_t>(query.Face));
            add(static_cast<std::size_t>(query.Terms.Size) * 2 + query.Terms.Rich);
            add(std::hash<float>()(query.Terms.Width));
            add(std::hash<float>()(query.Terms.Height));
            return hash ^ hash >> 32;
        }
    };
    struct Equal {
        using is_transparent = void;
        bool operator()(const TextQuery& a, const TextQuery& b) const {
            return a.Face == b.Face && a.Terms == b.Terms && a.Text == b.Text;
        }
    };
    using Results = std::unordered_map<Key, Value, Hash, Equal>;

    void MakeRoom() {
        if (recent.size() < Limit) return;
        std::swap(earlier, recent);
        recent.clear();
    }

    static constexpr std::size_t Limit = 1024;
    Results recent, earlier;  // if `recent` is full, it replaces `earlier`
};

}  // namespace Platform
