namespace Pellorin.Tutorial;

/// <summary>An event of the session's start that waits for its turn.</summary>
public sealed record EventQueueData(string key);
