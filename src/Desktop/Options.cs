using Pellorin.LocalServer;

namespace Pellorin.Desktop;

/// <summary>What the command line asks for.</summary>
sealed record Options
{
    static readonly string[] languages = [.. Localization.Shipped.Select(language => language.ToString())];

    public static readonly string Help = $"""
        Usage: {(OperatingSystem.IsWindows() ? "dotnet run -c Release --project src/Desktop --" : "./play")} [OPTION]... [LINK]
        Opens the game's window, and in it what a link such as pellorin://... leads to.

          --size WIDTHxHEIGHT   the window's size in pixels (as large as suits the screen; pictures: 1280x720)
          --language LANGUAGE   {string.Join(", ", languages)}
                                (the one that was chosen last; at first Persian)
          --data FOLDER         where the game keeps its files (the system's place for them)
          --screenshot FILE     save a picture of the game as PNG as soon as it is up, and end
          --city NAME           where a new player begins: Island, or Pellorin, which is grown (pictures show that one)
          --at loading          the picture is of the loading page, not of the city
          --show NAME           open a popup or screen with sample data, such as "waiting" or "sheet"
                                "gallery" shows what the engine can do
          --help                print this and end
        """;

    /// <summary>The window's; without it, what suits the screen.</summary>
    public (int Width, int Height)? Size { get; init; }
    public string? Language { get; init; }
    public string? DataFolder { get; init; }
    public string? Screenshot { get; init; }
    public bool AtLoading { get; init; }
    public string? Show { get; init; }
    /// <summary>Where a new player begins.</summary>
    public string City
    {
        get => field ?? (Screenshot != null || Show != null ? GameContent.SampleCity : GameContent.NewCity);
        init;
    }

    public bool WantsHelp { get; init; }
    public string Link { get; init; } = "";

    /// <summary>The rest is for a game that begins.</summary>
    public bool SuitsRunningGame => this with { DataFolder = null, Link = "" } == new Options();

    public static Options Parse(IEnumerable<string> arguments)
    {
        var options = new Options();
        var rest = new Queue<string>(arguments);
        while (rest.TryDequeue(out var name))
        {
            string Value() => rest.TryDequeue(out var value) ? value : throw new ArgumentException($"{name} needs a value");

            string OneOf(params string[] choices) => Value() is var value && choices.Contains(value) ? value
                : throw new ArgumentException($"{name} takes {string.Join(" or ", choices)}, not \"{value}\"");

            options = name switch
            {
                "--size" => options.WithSize(Value()),
                "--language" => options with { Language = OneOf(languages) },
                "--data" => options with { DataFolder = Path.GetFullPath(Value()) },
                "--screenshot" => options with { Screenshot = Path.GetFullPath(Value()) },
                "--city" => options with { City = OneOf(GameContent.NewCity, GameContent.SampleCity) },
                "--at" => options with { AtLoading = OneOf("loading") == "loading" },
                "--show" => options with { Show = OneOf(Showcase.Names) },
                "--help" => options with { WantsHelp = true },
                _ when name.StartsWith("pellorin://", StringComparison.Ordinal) => options with { Link = name },
                _ => throw new ArgumentException($"there is no option \"{name}\""),
            };
        }
        return options;
    }

    Options WithSize(string text)
    {
        if (text.Split('x') is [var width, var height] && int.TryParse(width, out var w) && int.TryParse(height, out var h)
            && w is >= 320 and <= 7680 && h is >= 200 and <= 4320)
            return this with { Size = (w, h) };
        throw new ArgumentException($"--size \"{text}\" is no size such as 1280x720");
    }
}
