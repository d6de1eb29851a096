#:project ../src/Engine/Engine.csproj
// Saves drawings in a PNG file as the game displays them, so that you can check new ones:
//   dotnet run tools/draw.cs -- OUT.png [folder=Map] [animation=idle] [skin=level-3] [times=0,0.2,0.4] [cell=200] [NAME...]
// "cell" is the size of each drawing in pixels; a small one shows how a drawing looks on a card in a menu. If there are several times, each
// drawing gets its own row. Without names, the whole folder is drawn.
using System.Numerics;
using System.Runtime.CompilerServices;
using Pellorin.Engine;

var options = args.Skip(1).Where(word => word.Contains('=')).Select(word => word.Split('=')).ToDictionary(pair => pair[0], pair => pair[1]);
var art = Path.Combine(Path.GetDirectoryName(Here())!, "..", "content", "Art");
var motions = MotionLibrary.Read(Path.Combine(art, "motions.txt"));
var cell = float.Parse(options.GetValueOrDefault("cell", "200"));
var animation = options.GetValueOrDefault("animation", "idle");
var times = options.GetValueOrDefault("times", "0").Split(',').Select(float.Parse).ToArray();
Log.Written += entry => Console.WriteLine(entry.Text);

var sheet = new SkeletonSheet(Path.Combine(art, options.GetValueOrDefault("folder", "Map")), motions);
string[] names = [.. args.Skip(1).Where(word => !word.Contains('='))];
var drawings = (names.Length > 0 ? names.Select(sheet.Get) : sheet.All).OfType<SkeletonData>().ToList();
var columns = times.Length > 1 ? times.Length : (int)MathF.Ceiling(MathF.Sqrt(drawings.Count * 1.5f));
var rows = (drawings.Count * times.Length + columns - 1) / columns;

using var picture = new BitmapGraphics((int)(columns * cell), (int)(rows * cell));
App.Start(new Platform { Graphics = picture });
picture.Clear(Color.Parse("#8fd89a"));
App.Painter.Begin();
foreach (var (i, (drawing, time)) in drawings.SelectMany(drawing => times.Select(time => (drawing, time))).Index())
{
    var (skeleton, state) = (new Skeleton(drawing), new AnimationState(drawing));
    skeleton.SetSkin(options.GetValueOrDefault("skin", SkeletonData.DefaultSkin));
    if (drawing.HasAnimation(animation))
        state.Set(0, animation, loop: true);
    state.Update(time);
    state.Apply(skeleton);
    skeleton.Arrange();
    var size = drawing.Max - drawing.Min;
    var scale = Math.Min(2, (cell - 10) / Math.Max(size.X, size.Y));
    var middle = new Vector2(i % columns + 0.5f, rows - i / columns - 0.5f) * cell;
    var place = Matrix3x2.CreateTranslation(middle - (drawing.Min + drawing.Max) / 2 * scale);
    skeleton.Draw(App.Painter, Matrix3x2.CreateScale(scale) * place, Color.White);
}
App.Painter.End();
picture.Save(args[0]);

static string Here([CallerFilePath] string path = "") => path;
