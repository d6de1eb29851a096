/*
 * Gives access to the single navigator through a static property that may be null.
 */
using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Ui;

/// <summary>Owns the open screens.</summary>
public sealed class Navigator : DravelObject
{
    public static Navigator? instance => Single<Navigator>.Instance;
}
