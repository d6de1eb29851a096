using Pellorin.Ui;

namespace Pellorin.Tutorial;

/// <summary>The mentor talks to the player.</summary>
public sealed class MentorPopup : BasePopup;
