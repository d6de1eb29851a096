namespace Pellorin.Engine;

/// <summary>A single note in a sound or a piece of music.</summary>
/// <param name="Pitch">The pitch at the start of the note, in semitones. 60 is the middle C of a piano.</param>
/// <param name="EndPitch">The pitch at the end of the note. If it differs, the note glides there.</param>
/// <param name="Start">The time at which the note starts, in seconds.</param>
/// <param name="Length">The duration of the note in seconds.</param>
readonly record struct Note(float Pitch, float EndPitch, float Start, float Length);
