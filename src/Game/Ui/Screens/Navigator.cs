using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Ui;

/// <summary>Owns the open screens.</summary>
public sealed class Navigator : DravelObject
{
    public enum ScreenType { none = 0, club = 13 }

    readonly Stack<(ScreenType Type, ScreenArgs? Args)> screens = new();

    public static Navigator? instance => Single<Navigator>.Instance;

    public int OpenScreensCount => screens.Count;

    public void Push(ScreenType type, ScreenArgs? args = null) => screens.Push((type, args));

    /// <param name="quick">Without sliding out.</param>
    public void Pop(bool quick) => screens.TryPop(out _);

    public void PopAll(bool quick) => screens.Clear();
}
