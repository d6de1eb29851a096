#:project ../src/Engine/Engine.csproj
// Saves sounds as WAV files, so that you can check new ones. Prints the duration of each sound, and the time that was needed to generate
// it. Of each piece of music, the first three minutes are saved.
//   dotnet run tools/sounds.cs -- FOLDER [NAME...]
// Without names, all sounds are saved.
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Pellorin.Engine;

var book = new SoundBook(Path.Combine(Path.GetDirectoryName(Here())!, "..", "content", "Sounds"));
Directory.CreateDirectory(args[0]);
foreach (var name in book.Names.Order())
{
    var (group, sound) = (name.Split('/')[0], name.Split('/')[1]);
    if (args.Length > 1 && !args.Contains(sound))
        continue;
    var watch = Stopwatch.StartNew();
    var clip = book.Find(group, sound)!;
    if (clip.Perform?.Invoke() is { } next)
        clip = new([.. Enumerable.Range(0, 360).SelectMany(_ => next())], clip.Channels, clip.SampleRate);
    Console.WriteLine($"{name,-40}{clip.Length.TotalSeconds,8:0.00} s{watch.Elapsed.TotalMilliseconds,8:0.0} ms");
    var samples = MemoryMarshal.AsBytes<short>(clip.Samples);
    using var file = new BinaryWriter(File.Create(Path.Combine(args[0], $"{group}-{sound}.wav")));
    file.Write("RIFF"u8);
    file.Write(36 + samples.Length);
    file.Write("WAVEfmt "u8);
    file.Write(16);
    file.Write((short)1);
    file.Write((short)clip.Channels);
    file.Write(clip.SampleRate);
    file.Write(clip.SampleRate * clip.Channels * 2);
    file.Write((short)(clip.Channels * 2));
    file.Write((short)16);
    file.Write("data"u8);
    file.Write(samples.Length);
    file.Write(samples);
}

static string Here([CallerFilePath] string path = "") => path;
