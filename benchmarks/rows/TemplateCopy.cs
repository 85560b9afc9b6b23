/*
 * Compares copying a template with building the same objects through the ordinary calls. SetUp
 * assembles the template once from sleeping objects, and Run copies it. RunReference repeats the
 * same tree, components and values, so a change to one must be made in the other. Each run leaves
 * a new root in the scene, which CleanUp removes.
 */
using System.Numerics;

namespace Tamsel.Benchmarks;

/// <summary>A template of 10 objects with three components each, whose fields point at each other.</summary>
internal sealed class TemplateCopy : Ratio
{
    private const int Count = 10;

    public sealed class Part : Component
    {
        public string label = "";
        public float weight;
        public Vector3 offset;
    }

    public sealed class Joint : Behaviour
    {
        public Part part;
        public SceneObject end;
        public List<float> angles = [];
    }

    public sealed class Mark : Component
    {
        public Color color;
        public bool shown;
        public int size;
    }

    private readonly SceneObject _template = SceneObject.Asleep("0", rect: false);

    internal override string What => "copying a template of 10 objects";
    internal override string Against => "building the same by hand";
    internal override double Aim => 3;

    protected override void SetUp()
    {
        var at = _template;
        for (int i = 0; i < Count; i++)
        {
            if (i > 0)
            {
                var child = SceneObject.Asleep($"{i}", rect: false);
                // Every third object hangs on the root and the others on the one before them. This
                // gives the chains 1-2, 3-4-5 and 6-7-8, and 9 alone, all below 0.
                child.LinkTo(i % 3 == 0 ? _template : at, 0);
                at = child;
            }
            var part = new Part { label = "part", weight = i, offset = Vector3.One };
            at.AddAsleep(part);
            // The joint points at the part beside it and at the root, so both references stay
            // inside the template.
            at.AddAsleep(new Joint { part = part, end = _template, angles = [1, 2, 3] });
            at.AddAsleep(new Mark { color = Color.White, shown = true, size = 3 });
        }
    }

    protected override void Run() => _template.Copy();

    protected override void RunReference()
    {
        var root = new SceneObject(_names[0]);
        var at = root;
        for (int i = 0; i < Count; i++)
        {
            // Follows the same rule for parents as SetUp.
            if (i > 0)
                at = new SceneObject(_names[i], i % 3 == 0 ? root : at);
            var part = at.Add<Part>();
            part.label = "part";
            part.weight = i;
            part.offset = Vector3.One;
            var joint = at.Add<Joint>();
            joint.part = part;
            joint.end = root;
            joint.angles = [1, 2, 3];
            var mark = at.Add<Mark>();
            mark.color = Color.White;
            mark.shown = true;
            mark.size = 3;
        }
    }

    /// <summary>
    /// Made once, so that formatting the names isn't counted in the time of the reference.
    /// </summary>
    private static readonly string[] _names = [.. Enumerable.Range(0, Count).Select(i => $"{i}")];

    protected override void CleanUp()
    {
        // The count is read again after each removal. The loop ends only because DestroyNow takes
        // the root out of the scene at once.
        while (Scenes.Active.Roots.Count > 0)
            Scenes.Active.Roots[^1].DestroyNow();
    }
}
