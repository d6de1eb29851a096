using System.Numerics;
using SkiaSharp;
using Svg;

namespace Pellorin.Engine;

/// <summary>Loads the libraries for images and fonts in the background, so that they are ready when the window opens.</summary>
/// <remarks>Called at the start of the process. Loading takes half a second.</remarks>
public static class WarmUp
{
    const string Solids = "size 1 1\nbox 0 0 0 1 1 1 red\ndome 0.5 1 0.5 0.3 0.3 red\ncolumn 0.5 1 0.5 0.1 0.2 red";

    const string Svg = """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9">
          <defs><radialGradient id="g"><stop offset="0" stop-color="#f00"/><stop offset="1" stop-color="#00f"/></radialGradient></defs>
          <g fill="url(#g)" stroke="#000"><path d="M1 1 L8 1 Q8 8 1 8Z"/><circle r="3"/></g>
        </svg>
        """;

    public static void Begin() => Task.Run(Run).LogFailure("warming up the drawing of pictures");

    static void Run()
    {
        var painter = new Painter(new NoGraphics());
        var solids = SolidDrawing.Draw("warm-up", Solids, new Dictionary<string, SKColor> { ["red"] = SKColors.Red }, _ => null);
        foreach (var drawing in new[] { solids.Whole, PictureFile.Draw(new(SvgDocument.FromSvg<SvgDocument>(Svg))) })
            painter.Draw(new Sprite("warm-up", drawing), Matrix3x2.Identity, Color.White);
        foreach (var isBold in new[] { false, true })
            painter.Draw(new TextLayout { Text = "Aa1 \uFE91", IsBold = isBold }, Matrix3x2.Identity, Color.White);
    }
}
