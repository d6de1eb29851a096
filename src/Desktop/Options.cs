namespace Pellorin.Desktop;

/// <summary>What the command line asks for.</summary>
sealed record Options
{
    public const string Help = """
        Usage: ./play [OPTION]...
        Opens the game's window.

          --size WIDTHxHEIGHT   the window's size in pixels (1280x720)
          --language LANGUAGE   fa_IR or en_US (the system's language)
          --data FOLDER         where the game keeps its files (the system's place for them)
          --screenshot FILE     save a picture of the game as PNG as soon as it is up, and end
          --gallery             show what the engine can do, without the game
          --help                print this and end
        """;

    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;
    public string? Language { get; init; }
    public string? DataFolder { get; init; }
    public string? Screenshot { get; init; }
    public bool Gallery { get; init; }
    public bool WantsHelp { get; init; }

    public static Options Parse(IEnumerable<string> arguments)
    {
        var options = new Options();
        var rest = new Queue<string>(arguments);
        while (rest.TryDequeue(out var name))
        {
            string Value() => rest.TryDequeue(out var value) ? value : throw new ArgumentException($"{name} needs a value");

            options = name switch
            {
                "--size" => options.WithSize(Value()),
                "--language" => options with { Language = Value() },
                "--data" => options with { DataFolder = Path.GetFullPath(Value()) },
                "--screenshot" => options with { Screenshot = Path.GetFullPath(Value()) },
                "--gallery" => options with { Gallery = true },
                "--help" => options with { WantsHelp = true },
                _ => throw new ArgumentException($"there is no option \"{name}\""),
            };
        }
        return options;
    }

    Options WithSize(string text)
    {
        if (text.Split('x') is [var width, var height] && int.TryParse(width, out var w) && int.TryParse(height, out var h)
            && w is >= 320 and <= 7680 && h is >= 200 and <= 4320)
            return this with { Width = w, Height = h };
        throw new ArgumentException($"--size \"{text}\" is no size such as 1280x720");
    }
}
