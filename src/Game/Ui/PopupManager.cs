using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Ui;

/// <summary>Owns the open popups.</summary>
public sealed class PopupManager : DravelObject
{
    public static PopupManager? instance => Single<PopupManager>.Instance;
}
