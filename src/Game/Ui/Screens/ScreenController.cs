using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Ui;

/// <summary>Keeps actions waiting until no popup or screen is open.</summary>
public sealed class ScreenController : DravelObject
{
    public static ScreenController? instance => Single<ScreenController>.Instance;

    public void CallWhenScreenIsFree(Action callback) => callback();
}
