#:project ../src/LocalServer/LocalServer.csproj
#:property PublishAot=false
// Saves a picture of a whole city from content/Cities as a PNG file, without starting the game:
//   dotnet run tools/city.cs -- OUT.png NAME [ZOOM]
// With the zoom 1, a tile is as large as in its drawing. The default is 0.4, which fits on a screen.
using System.Globalization;
using System.Numerics;
using System.Runtime.CompilerServices;
using Pellorin.Engine;
using Pellorin.LocalServer;
using Pellorin.Buildings;
using Pellorin.Map;
using Pellorin.Players;
using Pellorin.Protocol;
using Platform = Pellorin.Engine.Platform;

// Half the width and half the height of a tile in a drawing.
var (right, up) = (64 * MathF.Sqrt(0.5f), 32f);
var zoom = args.Length > 2 ? float.Parse(args[2], CultureInfo.InvariantCulture) : 0.4f;
var folder = Path.Combine(Path.GetDirectoryName(Here())!, "..", "content");
var (content, art) = (new GameContent(folder), Path.Combine(folder, "Art"));
var sheet = new SkeletonSheet(Path.Combine(art, "Map"), MotionLibrary.Read(Path.Combine(art, "motions.txt")));
var city = content.CreateOtherCity(args[1]);

// The land is 64 x 48 tiles, and its middle is the corner of the tile 80, 60.
var middle = new Vector2(56 * right + 20, 56 * up + 110);
using var picture = new BitmapGraphics((int)(middle.X * 2 * zoom), (int)(middle.Y * 2 * zoom));
App.Start(new Platform { Graphics = picture });
picture.Clear(Color.Parse("#1b1440"));
App.Painter.Begin();

var land = from x in Enumerable.Range(6, 8)
           from y in Enumerable.Range(0, 6)
           select new BuildingData { Type = (int)MapElement.Type.platform, X = x * 8, Y = 36 + y * 8 };
foreach (var square in land.Where(square => !city.Obstacles.Exists(sale => (sale.X, sale.Y) == (square.X, square.Y)))
    .OrderBy(square => square.X - square.Y))
    Draw(square, 8, 8);
BuildingData[] things =
[
    .. city.Supports, .. city.Residents, .. city.Decorations, .. city.Factories.Select(factory => factory.BaseData),
    .. city.Ports.Select(port => port.BaseData), new() { Type = (int)MapElement.Type.lighthouse, X = LightHouse.X, Y = LightHouse.Z },
];
var sizes = things.Select(thing => thing.Type).Distinct().ToDictionary(type => type, type =>
    File.ReadLines(Path.Combine(art, "Map", (MapElement.Type)type + ".solid")).First(line => line.StartsWith("size ")).Split(' ')[1..]
        .Select(int.Parse).ToArray());
foreach (var thing in things.OrderBy(thing => !IsFloor(thing))
    .ThenBy(thing => thing.X + sizes[thing.Type][0] / 2f - thing.Y - sizes[thing.Type][1] / 2f))
    Draw(thing, sizes[thing.Type][0], sizes[thing.Type][1]);
App.Painter.End();
picture.Save(args[0]);

bool IsFloor(BuildingData thing) => content.Assets.GetBuilding((MapElement.Type)thing.Type)?.isFloor == true;

void Draw(BuildingData thing, int width, int depth)
{
    var kind = (MapElement.Type)thing.Type;
    var drawing = sheet.Get(kind.ToString())!;
    var (skeleton, state) = (new Skeleton(drawing), new AnimationState(drawing));
    var crop = city.Factories.Find(factory => factory.BaseData == thing)?.StorageLine.FirstOrDefault()?.Product ?? 0;
    skeleton.SetSkin($"level-{thing.Level}");
    skeleton.SetSkin($"{(thing.X + width / 2 + 1) % 4}{(thing.Y + depth / 2 + 1) % 4}"); // Only trees have skins with these names.
    skeleton.SetSkin(((Resource.Type)crop).ToString());
    skeleton.ScaleX = thing.Variant % 2 == 1 ? -1 : 1;
    if (drawing.HasAnimation("idle"))
        state.Set(0, "idle", loop: true);
    state.Apply(skeleton);
    foreach (var slot in skeleton.Slots.Where(slot => slot.Name.StartsWith("meadow")))
        slot.Color = slot.Name == $"meadow{(thing.X / 8 + thing.Y / 8 * 2) % 4}" ? Color.White : Color.Clear;
    skeleton.Arrange();
    var (x, z) = (thing.X + width / 2f - 80, thing.Y + depth / 2f - 60);
    var place = new Vector2(middle.X + (x + z) * right, middle.Y + (z - x) * up);
    skeleton.Draw(App.Painter, Matrix3x2.CreateTranslation(place) * Matrix3x2.CreateScale(zoom), Color.White);
}

static string Here([CallerFilePath] string path = "") => path;
