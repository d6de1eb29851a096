using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Ui;

/// <summary>Shows toasts, one after another.</summary>
public sealed class ToastManager : DravelObject
{
    public static ToastManager? instance => Single<ToastManager>.Instance;
}
