namespace Pellorin.Tutorial;

/// <summary>A popup that waits to be shown at the start of a session, such as the daily present.</summary>
public sealed record EventQueueData(string key);
