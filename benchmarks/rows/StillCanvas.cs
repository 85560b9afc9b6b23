using System.Numerics;

namespace Tamsel.Benchmarks;

/// <summary>A frame with an interface in which nothing changes. Half of its elements are texts. Drawing itself is not measured.</summary>
internal sealed class StillCanvas : Ratio
{
    private const int Count = 5000;
    private readonly List<Graphic> _graphics = [];

    internal override string What => "an unchanged canvas of 5,000 elements";
    internal override string Against => "the same canvas rebuilt";
    internal override double Aim => 0.02;

    protected override void SetUp()
    {
        // Texts need the font that ships with the game.
        if (Assets.FindFolder() is null)
            throw new InvalidOperationException("The content is not built: run ./test or ./play once.");
        var canvas = new SceneObject("Canvas", null, rect: true).Add<Canvas>().SceneObject;
        for (int i = 0; i < Count; i++)
        {
            var element = new SceneObject("element", canvas, rect: true);
            element.Transform.LocalPosition = new Vector3(i % 100 * 12 - 600, i / 100 * 14 - 350, 0);
            if (i % 2 == 0)
                _graphics.Add(element.Add<Shape>());
            else
                _graphics.Add(element.Add<Label>(label => label.Text = $"No. {i}"));
        }
        Sheet.BuildsMeshes = true;
    }

    protected override void TearDown() => Sheet.BuildsMeshes = false;

    protected override void Run() => GameLoop.Frame(0.02f);

    protected override void RunReference()
    {
        foreach (var graphic in _graphics)
            graphic.MarkMesh();
        GameLoop.Frame(0.02f);
    }
}
