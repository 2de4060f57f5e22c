/*
 * Builds new names letter by letter from a table of which letters follow which groups in the
 * sample names. The constructor cuts the samples at commas, turns them into capitals and fills
 * samples_ and chains_, which stay unchanged afterwards. NextName then asks NextRawName for
 * candidates until one is long enough, and Capitalised gives them their final spelling. Only
 * random_ changes from name to name.
 */
#include "rules/base/MarkovNameGenerator.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

namespace ulvar {
namespace {

const std::string ownNames =
    "Fesskrinta, Ribynbras, Vakraess, Gyszussbess, Pynuth, Stulcend, Krein, Briandeind, Thok, Lemland, Drorn, "
    "Fysrysind, Feizel, Giambaem, Cengolvaeth, Risindfim, Vorngirn, Stus, Keisuxfer, Syvem, Gankeiss, Brarkraex, "
    "Thalsaern, Brazess, Uth, Cesstaern, Mesend, Nacenzem, Siam, Mur, Geikgond, Thaesdriss, Bremfess, "
    "Raenbrubru, Kradreiss, Busdra, Zaenossur, Syrn, Fom, Tyxvind, Ceirnniss, Deshein, Taemath, Ceikbrix, "
    "Issdryrn, Kryfyxtum, Vomdryxkias, Texbeiltax, Dondvam, Algis, Fyszygys, Visaerlaes, Gerhirn, Kein, "
    "Pykisnan, Thaethdy, Stokcian, Bry, Thiargingir, Ebri, Vaelzas, Piathaend, Vinstath, Gylumdind, Lyrnmeik, "
    "Nornfek, Krianbae, Bromuthgei, Tendstia, Eknan, Domreixbro, Bemkuthtyx, Sterexvand, Niarsy, Kriakymul, "
    "Peilleil, Aenheirnsuk, Bryniar, Velveiss, Gath, Drethripia, Zeithyr, Staemko, Hossto, Zal, Keilvan, Tuncix, "
    "Liarndrek, Ross, Indzaediath, Tend, Thiarukbem, Ernkriarn, Krismaeth, Lia, Hethmathei, Gaeknyrthir, Ruk, "
    "Hyl, Fulzeinthym, Caenkethca, Deisoss, Ternvandael, Ciaxzaxmak, Peir, Inith, Neixkrul, Kremzikfak, Thoia, "
    "Brornykstuk, Miakheifeir, Druksti, Kyxbrifas, Drethkyn, Ianyxkrak, Pocias, Teix, Deire, Kreixuth";

char Upper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; }
char Lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; }

std::string Trimmed(const std::string& text) {
    const std::size_t first = text.find_first_not_of(' ');
    return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(' ') - first + 1);
}

/// Every word with one capital, single blanks between them.
std::string Capitalised(const std::string& name) {
    std::istringstream words(name);
    std::string result;
    for (std::string word; words >> word;) {
        // A word read by the stream has at least one letter, so begin() + 1 is valid. The first
        // letter is already a capital, because the constructor stored the samples that way.
        std::transform(word.begin() + 1, word.end(), word.begin() + 1, Lower);
        result += (result.empty() ? "" : " ") + word;
    }
    return result;
}

}  // namespace

MarkovNameGenerator::MarkovNameGenerator(std::span<const std::string> sampleNames, int order, int minLength)
    : order_(static_cast<std::size_t>(std::max(order, 1))),
      minLength_(static_cast<std::size_t>(std::max(minLength, 1))) {
    for (const std::string& names : sampleNames) {
        std::istringstream pieces(names);
        for (std::string piece; std::getline(pieces, piece, ',');) {
            std::string sample = Trimmed(piece);
            std::ranges::transform(sample, sample.begin(), Upper);
            // A sample needs at least one letter after its first group. With order 2, "Uth" stays
            // and a name of two letters is dropped; NextRawName relies on this when it subtracts
            // order_ + 1 from the size.
            if (sample.size() <= order_) continue;
            for (std::size_t i = 0; i + order_ < sample.size(); ++i)
                chains_[sample.substr(i, order_)] += sample[i + order_];
            samples_.push_back(std::move(sample));
        }
    }
    // No name gets longer than its sample.
    if (std::ranges::none_of(samples_, [&](const std::string& sample) { return sample.size() >= minLength_; }))
        throw std::invalid_argument("No sample is as long as a name must be");
}

MarkovNameGenerator& MarkovNameGenerator::Instance() {
    // Each thread has its own instance, so drawing from random_ needs no lock.
    thread_local MarkovNameGenerator instance({&ownNames, 1}, 2, 6);
    return instance;
}

template <class List>
const auto& MarkovNameGenerator::Any(const List& list) {
    // The list must not be empty, or size() - 1 would wrap around. The constructor ensures this
    // for samples_, and a chain exists only once it has a letter.
    return list[std::uniform_int_distribution<std::size_t>(0, list.size() - 1)(random_)];
}

std::string MarkovNameGenerator::NextName() {
    std::string name;
    while (name.size() < minLength_) name = Capitalised(NextRawName());
    return name;
}

std::string MarkovNameGenerator::NextRawName() {
    const std::string& sample = Any(samples_);
    // The last possible start still has a letter after its group: KREIN with order 2 allows 0 to
    // 2, so the name begins with KR, RE or EI.
    const std::size_t start = std::uniform_int_distribution<std::size_t>(0, sample.size() - order_ - 1)(random_);
    std::string name = sample.substr(start, order_);
    while (name.size() < sample.size()) {
        const auto chain = chains_.find(std::string_view(name).substr(name.size() - order_));
        // The group occurs only at the end of samples, so the name stops here, shorter than its
        // sample; NextName may reject it.
        if (chain == chains_.end()) break;
        name += Any(chain->second);
    }
    return name;
}

}  // namespace ulvar
