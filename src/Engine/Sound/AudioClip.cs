using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Pellorin.Engine;

/// <summary>A sound: 16-bit samples, interleaved by channel. They can be changed.</summary>
public sealed class AudioClip(short[] samples, int channels, int sampleRate)
{
    public string Name { get; init; } = "";
    public short[] Samples { get; } = samples;
    public int Channels { get; } = channels;
    public int SampleRate { get; } = sampleRate;

    public TimeSpan Length => TimeSpan.FromSeconds((double)Samples.Length / Channels / SampleRate);

    /// <summary>Reads a WAV file of 16-bit samples. One that cannot be read is logged and silent.</summary>
    public static AudioClip Read(string path)
    {
        var name = Path.GetFileNameWithoutExtension(path);
        try
        {
            return Parse(name, File.ReadAllBytes(path));
        }
        catch (Exception exception) when (exception is InvalidDataException or ArgumentException)
        {
            Log.Error(exception, $"reading the sound {path}");
            return new([], 1, 44100) { Name = name };
        }
    }

    static AudioClip Parse(string name, ReadOnlySpan<byte> file)
    {
        if (!file.StartsWith("RIFF"u8) || !file[8..].StartsWith("WAVE"u8))
            throw new InvalidDataException("This is no WAV file.");
        var (channels, sampleRate) = (0, 0);
        // after the header come blocks, each with a name, its length and, if that is odd, a byte to fill up
        for (var rest = file[12..]; ;)
        {
            var length = BinaryPrimitives.ReadInt32LittleEndian(rest[4..]);
            var content = rest.Slice(8, length);
            if (rest.StartsWith("fmt "u8))
            {
                if (BinaryPrimitives.ReadInt16LittleEndian(content) != 1 || BinaryPrimitives.ReadInt16LittleEndian(content[14..]) != 16)
                    throw new InvalidDataException("Only plain 16-bit samples can be read.");
                channels = BinaryPrimitives.ReadInt16LittleEndian(content[2..]);
                sampleRate = BinaryPrimitives.ReadInt32LittleEndian(content[4..]);
            }
            else if (rest.StartsWith("data"u8) && channels > 0)
                return new([.. MemoryMarshal.Cast<byte, short>(content)], channels, sampleRate) { Name = name };
            rest = rest[(8 + length + (length & 1))..];
        }
    }
}
