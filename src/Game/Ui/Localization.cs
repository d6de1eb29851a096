using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Ui;

/// <summary>The text catalogue.</summary>
public sealed class Localization : DravelObject
{
    public static Localization? instance => Single<Localization>.Instance;
}
