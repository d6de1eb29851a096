using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Tutorial;

/// <summary>Leads a new player through the first steps.</summary>
public sealed class TrainingManager : LoadingStateHandler
{
    public static TrainingManager? instance => Single<TrainingManager>.Instance;
}
