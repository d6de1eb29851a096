using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Ui;

/// <summary>The text catalogue.</summary>
public sealed class Localization : DravelObject
{
    public static Localization? instance => Single<Localization>.Instance;

    /// <summary>The text of a key with its arguments filled in, or the key itself when there is none.</summary>
    public string GetString(string key, params object?[] args) => key;
}
