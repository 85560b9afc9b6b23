/// <summary>
/// For developers: fills a quad tree with copies of a template and draws what the tree finds near this object.
/// </summary>
[NotYetUsed("For developers who try the quad tree. No scene of the game holds it.")]
public class QuadTreeTest : BehaviourBase
{
    private const int Copies = 1000;
    private const float Reach = 30;

    [Authored] private SceneObject? _template;
    private TamselQuadTree<QuadTreeTestBehaviour>? _tree;

    protected override void OnEnable()
    {
        // Without a template no tree is made, and OnLateUpdate then draws nothing.
        if (!_template.Exists())
            return;
        // The area runs from -512 to 512 on both axes, so copies placed between -150 and 150 lie
        // well inside it.
        _tree = new TamselQuadTree<QuadTreeTestBehaviour>(4, new Area(-512, -512, 1024, 1024));
        for (int i = 0; i < Copies; i++)
        {
            var place = new Vector3(Rng.Range(-150, 150), 0, Rng.Range(-150, 150));
            _tree.Add(_template.Copy(place, Quaternion.Identity).Add<QuadTreeTestBehaviour>());
        }
    }

    protected override void OnLateUpdate()
    {
        // Skips the searches too, since their results serve only the drawing.
        if (_tree is null || !Sketch.IsShown)
            return;
        _tree.Draw(Color.White);
        foreach (var cell in _tree.GetCellsWithinDistance(Transform, Reach))
        {
            // The tree is flat: its Y is the world's Z. A cell centred on (64, -64) is drawn at
            // (64, 0, -64), and its height becomes the depth of the box.
            var center = new Vector3(cell.Bounds.Center.X, 0, cell.Bounds.Center.Y);
            Sketch.Box(center, new Vector3(cell.Bounds.Width, 0, cell.Bounds.Height), Color.Green);
        }
        // Has the same radius as both searches, so what they return can be checked by eye against
        // the sphere: cells in green, behaviours in red.
        Sketch.Sphere(Transform.Position, Reach, Color.White);
        foreach (var behaviour in _tree.GetBehavioursWithinDistance(Transform, Reach))
        {
            Sketch.Line(Transform.Position, behaviour.Transform.Position, Color.Red);
            Sketch.Box(behaviour.Transform.Position, new Vector3(0.3f), Color.Red);
        }
    }
}

/// <summary>
/// Holds no data. It is added to each copy because the tree stores behaviours, and it gives the
/// tree a type of its own to search for.
/// </summary>
[NotYetUsed("Belongs to QuadTreeTest.")]
public class QuadTreeTestBehaviour : BehaviourBase;
