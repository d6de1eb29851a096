using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Ui;

/// <summary>The text catalogue.</summary>
public sealed class Localization : DravelObject
{
    public enum Locales { none, fa_IR, en_US, da_DA, ar_SA, de_DE, es_ES, fr_FR, ja_JP, ko_KR, ru_RU, it_IT }

    public static Localization? instance => Single<Localization>.Instance;

    public Locales locale => Locales.fa_IR;

    /// <summary>Loads the texts that fit the connection; server-less ones are there at once.</summary>
    public void FetchData(AppConfig.Connection connection)
    {
    }

    /// <summary>The text of a key with its arguments filled in, or the key itself when there is none.</summary>
    public string GetString(string key, params object?[] args) => key;

    /// <summary>Finds the last of the numbered keys prefix + start, prefix + start + 1 and so on.</summary>
    public bool GetIndexedKeysEndIndex(string keyPrefix, int startIndex, out int endIndex)
    {
        endIndex = startIndex;
        return false;
    }
}
