namespace Pellorin.Benchmarks;

/// <summary>Measures frames in which a list scrolls that has only the visible rows. The number of its items must not matter.</summary>
class RecyclerBenchmark : IBenchmark
{
    const int Frames = 1000;

    public void Run()
    {
        App.Start(new Platform());
        App.Scenes.Register("benchmark", () => [new SceneObject("Canvas", Box.Fill()) { new Canvas() }]);
        App.Scenes.Load("benchmark");
        App.Frame();
        Console.WriteLine($"  {Frames} frames that scroll and draw");
        IBenchmark.Compare(("at rest, 5,000 rows", Scroll(5000, 0)), ("20 rows", Scroll(20, 4)), ("5,000 rows", Scroll(5000, 4)),
            ("5,000 rows, 10 new ones a frame", Scroll(5000, 600)));
    }

    /// <param name="rows">The number of items.</param>
    /// <param name="step">The distance in design units that the list scrolls in each frame, alternately down and up.</param>
    static Action Scroll(int rows, float step)
    {
        var view = new RecyclerVerticalScroll(Row.Build);
        var list = new SceneObject("List", Box.Fill()) { view, new SceneObject("Rows", Box.Top()) { new Column { Spacing = 4 } } };
        App.Scenes.FindByName("Canvas")!.Add(list);
        view.AddDataToSource(Enumerable.Range(0, rows).Cast<object>());
        view.RefillCells();
        App.Frame();
        list.Active = false;
        return () =>
        {
            list.Active = true;
            for (var i = 0; i < Frames; i++)
            {
                if (step > 0)
                    view.ScrollPaddingBottom(i / 50 % 2 == 0 ? step : -step);
                App.Frame();
                App.Draw();
            }
            list.Active = false;
        };
    }

    sealed class Row : BaseItemRenderer
    {
        readonly Label name = new();

        public static SceneObject Build()
        {
            var row = new Row();
            return new("Row", Box.Top(56))
            {
                row,
                new Picture(Color.White),
                new Engine.Row { Padding = 8, Spacing = 10 },
                new SceneObject("Icon", new Box(40, 40)) { new Picture(Color.Black) },
                new SceneObject("Name", Box.Fill()) { row.name },
            };
        }

        public override void SetData(object data) => name.Text = $"Row {data}";
    }
}
