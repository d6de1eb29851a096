/*
 * Times the same scroll over two lists that share one canvas. Run loads the scene once, then
 * Scroll adds an inactive list to its canvas and returns the action that IBenchmark.Compare times,
 * so building the rows stays outside the measurement. The list of 14 rows comes first and is the
 * base of the printed ratios.
 */
namespace Pellorin.Benchmarks;

/// <summary>Measures frames in which a list scrolls. Compares a list of 300 rows with a list that has only the visible rows.</summary>
class ListBenchmark : IBenchmark
{
    const int Frames = 1000;

    public void Run()
    {
        App.Start(new Platform());
        App.Scenes.Register("benchmark", () => [new SceneObject("Canvas", Box.Fill()) { new Canvas() }]);
        App.Scenes.Load("benchmark");
        App.Frame();
        Console.WriteLine($"  {Frames} frames that scroll and draw");
        IBenchmark.Compare(("14 rows", Scroll(14)), ("300 rows", Scroll(300)));
    }

    static Action Scroll(int rows)
    {
        var content = new SceneObject("Rows", Box.Top()) { new Column { Spacing = 4 } };
        for (var i = 0; i < rows; i++)
            content.Add(new SceneObject("Row", Box.Top(56))
            {
                new Picture(Color.White),
                new Button(),
                new Row { Padding = 8, Spacing = 10 },
                new SceneObject("Icon", new Box(40, 40)) { new Picture(Color.Black) },
                new SceneObject("Name", Box.Fill()) { new Label($"Row {i}") },
            });
        var view = new ScrollView();
        var list = new SceneObject("List", Box.Fill()) { view, content };
        list.Active = false;
        // Needs the scene that Run has loaded, because the canvas is looked up by name here.
        App.Scenes.FindByName("Canvas")!.Add(list);
        return () =>
        {
            // Both lists stay on the canvas, so a list is active only during its own turn.
            list.Active = true;
            for (var i = 0; i < Frames; i++)
            {
                // Runs from 0 to 0.999, so the position changes in each frame.
                view.VerticalPosition = i / (float)Frames;
                App.Frame();
                App.Draw();
            }
            list.Active = false;
        };
    }
}
