namespace Pellorin.Engine;

/// <param name="Pitch">Where it begins, in half-tones; 60 is the C in the middle.</param>
/// <param name="EndPitch">Where it glides to.</param>
/// <param name="Start">In seconds, like its length.</param>
readonly record struct Note(float Pitch, float EndPitch, float Start, float Length);
