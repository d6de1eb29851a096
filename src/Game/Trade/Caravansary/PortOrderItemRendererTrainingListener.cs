using Pellorin.Tutorial;

namespace Pellorin.Trade;

/// <summary>Lets the tutorial point at a wagon.</summary>
public sealed class PortOrderItemRendererTrainingListener : BaseTrainingListener;
