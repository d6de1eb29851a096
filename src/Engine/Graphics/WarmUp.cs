using System.Numerics;
using Svg;

namespace Pellorin.Engine;

/// <summary>
/// The libraries behind drawings and fonts need half a second to get going. A program that calls this first has them
/// ready by the time its window is open.
/// </summary>
public static class WarmUp
{
    const string Solids = "size 1 1\nbox 0 0 0 1 1 1 red\ndome 0.5 1 0.5 0.3 0.3 red\ncolumn 0.5 1 0.5 0.1 0.2 red";

    public static void Begin() => Task.Run(Run).LogFailure("warming up the drawing of pictures");

    static void Run()
    {
        var painter = new Painter(new NoGraphics());
        var svg = SvgDocument.FromSvg<SvgDocument>(SolidDrawing.ToSvg("warm-up", Solids, new Dictionary<string, string> { ["red"] = "#ff8060" }, _ => null));
        painter.Draw(new Sprite("warm-up", PictureFile.Draw(new(svg))), Matrix3x2.Identity, Color.White);
        foreach (var isBold in new[] { false, true })
            painter.Draw(new TextLayout { Text = "Aa1 \uFE91", IsBold = isBold }, Matrix3x2.Identity, Color.White);
    }
}
