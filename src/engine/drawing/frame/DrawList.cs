using System.Numerics;
using Silk.NET.OpenGL;

namespace Tamsel.Engine;

/// <summary>
/// All objects of one picture. They are collected, sorted so that similar ones follow each other, and then drawn with as few
/// draw calls as possible.
/// </summary>
internal sealed class DrawList
{
    /// <summary>Objects from this queue on are transparent. The furthest are drawn first.</summary>
    internal const int TransparentQueue = 2500;

    /// <summary>Solid bodies with joints are drawn after the ground and the soft shadows on it; see contact.glsl.</summary>
    private const int BodyQueue = 2445;

    private static readonly Material _defaultMaterial = new(), _outline = new("Hidden/Outline");
    private static readonly int _fadeStart = Names.Id("_DitherFade_StartDistance"), _creatureFade = Names.Id("_CreatureFade_Distances"),
        _creatureSight = Names.Id("_CreatureSight");

    /// <summary>Creatures fade by their distance on the ground. Their feet are further away from the camera by this much.</summary>
    private const float FeetFurther = 0.5f;

    private readonly bool _forShadows;
    private Item[] _items = new Item[256];
    private ulong[] _keys = new ulong[256];
    private int[] _order = new int[256];
    private Instance[] _instances = new Instance[256];
    private Instance[] _sorted = new Instance[256];
    private Vector4[] _joints = new Vector4[256];
    private GpuTable? _instanceTable, _jointTable;
    private int _count, _jointRows;
    private Vector3 _eye, _ahead;
    private float _fadeDistance;

    private struct Item
    {
        internal GpuMesh Mesh;
        internal Material Material;
        internal MeshPart Part;
        internal bool Skinned, Near;

        /// <summary>True if the object's scale turns it inside out. The other sides of its triangles are then drawn.</summary>
        internal bool Mirrored;

        /// <summary>Replaces the first texture of the material. Null keeps it.</summary>
        internal Texture? Picture;
    }

    /// <param name="forShadows">True for shadow maps, which only need the shapes of the objects.</param>
    internal DrawList(bool forShadows) => _forShadows = forShadows;

    internal bool IsForShadows => _forShadows;

    /// <summary>The camera's position.</summary>
    internal Vector3 Eye => _eye;

    /// <summary>The camera's direction.</summary>
    internal Vector3 Ahead => _ahead;

    /// <summary>The direction in which the sun shines.</summary>
    internal Vector3 SunRays { get; set; }

    /// <summary>The pictures and trails of all particles in this list.</summary>
    internal ParticleSheet Particles { get; } = new();

    internal int JointCount => _jointRows / 3;

    internal void Begin(Vector3 eye, Vector3 ahead)
    {
        (_eye, _ahead) = (eye, ahead);
        _fadeDistance = Shader.TryGetGlobal(_fadeStart, out var start) ? start.X : 2.5f;
        if (Shader.TryGetGlobal(_creatureFade, out var creatures))
            _fadeDistance = MathF.Max(_fadeDistance, creatures.Y + FeetFurther);
        if (Shader.TryGetGlobal(_creatureSight, out var sight))
            _fadeDistance = MathF.Max(_fadeDistance, sight.W);
        Array.Clear(_items, 0, _count);
        _count = _jointRows = 0;
        Particles.Begin();
    }

    internal void AddJoint(in Matrix4x4 place)
    {
        if (_jointRows + 3 > _joints.Length)
            Array.Resize(ref _joints, _joints.Length * 2);
        _joints[_jointRows++] = new Vector4(place.M11, place.M21, place.M31, place.M41);
        _joints[_jointRows++] = new Vector4(place.M12, place.M22, place.M32, place.M42);
        _joints[_jointRows++] = new Vector4(place.M13, place.M23, place.M33, place.M43);
    }

    /// <param name="joint">The index of the mesh's first joint in this list. -1 if it has no joints.</param>
    internal void Add(Mesh mesh, Visual visual, in Instance instance, int joint = -1)
    {
        var gpu = mesh.Uploaded;
        float distance = _forShadows ? 0 : VisualWorld.DistanceTo(visual, _eye);
        bool near = !_forShadows && distance < _fadeDistance;
        var shown = instance;
        if (!visual.ReceivesShadow || visual.IgnoresShadow)
            shown.About.Z = -shown.About.Z;
        int parts = mesh.PartCount;
        for (int slot = 0; slot < parts; slot++)
        {
            var material = visual.GetMaterial(slot) ?? _defaultMaterial;
            material.Prepare();
            Add(gpu, mesh.Data.Part(slot), material, shown, joint, visual.Order, near: near, distance: distance);
            if (material.IsOutlined && !_forShadows)
                Add(gpu, mesh.Data.Part(slot), _outline, instance, joint);
        }
    }

    internal void Add(GpuMesh mesh, MeshPart part, Material material, in Instance instance, int joint = -1, int order = 0,
        Texture? picture = null, bool near = false, float distance = 0)
    {
        if (part.IndexCount == 0)
            return;
        if (_count == _items.Length)
            Grow();
        material.Prepare();
        if (_forShadows && material.DrawQueue >= TransparentQueue)
            return;
        int at = _count++;
        ref var item = ref _items[at];
        bool fades = near && material.Shader.Parsed.Fades;
        (item.Mesh, item.Material, item.Part, item.Skinned, item.Near, item.Picture) = (mesh, material, part, joint >= 0, fades, picture);
        ref var row = ref _instances[at];
        row = instance;
        row.About.X = material.Row;
        row.About.Y = joint * 3;
        item.Mirrored = !_forShadows && IsMirrored(row, joint);
        _order[at] = at;
        _keys[at] = _forShadows ? ShapeKey(item) : Key(item, row, order, at, distance);
    }

    /// <param name="joint">The first joint of the object, which then says where it is. -1 if it has none.</param>
    private bool IsMirrored(in Instance row, int joint)
    {
        var (x, y, z) = joint < 0 ? (row.X, row.Y, row.Z) : (_joints[joint * 3], _joints[joint * 3 + 1], _joints[joint * 3 + 2]);
        return Vector3.Dot(x.AsVector3(), Vector3.Cross(y.AsVector3(), z.AsVector3())) < 0;
    }

    private void Grow()
    {
        int size = _items.Length * 2;
        Array.Resize(ref _items, size);
        Array.Resize(ref _keys, size);
        Array.Resize(ref _order, size);
        Array.Resize(ref _instances, size);
        Array.Resize(ref _sorted, size);
    }

    /// <summary>The sort key for shadow maps. Objects with the same shape have the same key.</summary>
    private static ulong ShapeKey(in Item item) =>
        (item.Skinned ? 1UL << 63 : 0) | (ulong)(uint)item.Mesh.Number << 24 | (uint)item.Part.FirstIndex & 0xFFFFFF;

    /// <summary>
    /// The sort key for pictures. Solid objects are sorted by shader and textures, then roughly by distance, and by mesh, to save draw
    /// calls. Near objects come first, so that the hidden parts of those behind them cost nothing. Transparent ones are sorted by their
    /// order and distance.
    /// </summary>
    private ulong Key(in Item item, in Instance row, int order, int at, float distance)
    {
        int queue = item.Material.DrawQueue;
        // The soft shadows on the ground would otherwise lie on the feet, too.
        if (item.Skinned && queue < BodyQueue)
            queue = BodyQueue;
        ulong first = (ulong)Math.Clamp(queue, 0, 4095) << 52;
        if (queue < TransparentQueue)
        {
            ulong program = (ulong)(item.Material.Shader.Number * 2 + (item.Skinned ? 1 : 0)) & 0x1FF;
            // 0 up to 8 units, 1 up to 16, 2 up to 32 and so on.
            ulong zone = (ulong)Math.Clamp(MathF.ILogB(MathF.Max(distance, 1)) - 2, 0, 7);
            return first | program << 43 | (ulong)item.Material.TextureMark << 27 | zone << 24 | (ulong)(item.Mesh.Number & 0x7FFFF) << 5
                | (uint)(item.Part.FirstIndex >> 4) & 0x1F;
        }
        // The bits of positive floats can be compared like whole numbers. They are inverted, so that the furthest object comes
        // first. Objects with the same distance keep the order in which they were added.
        float depth = MathF.Max(Vector3.Dot(new Vector3(row.X.W, row.Y.W, row.Z.W) - _eye, _ahead), 0);
        return first | (ulong)(Math.Clamp(order, -32768, 32767) + 32768) << 36
            | (ulong)(~BitConverter.SingleToUInt32Bits(depth) >> 7 & 0xFFFFFF) << 12 | (uint)at & 0xFFF;
    }

    /// <summary>Sorts the list and uploads its tables. Call it once, after everything was added.</summary>
    internal void Finish()
    {
        Particles.Upload();
        Array.Sort(_keys, _order, 0, _count);
        for (int i = 0; i < _count; i++)
            _sorted[i] = _instances[_order[i]];
        if (_instanceTable is not { IsAlive: true })
            (_instanceTable, _jointTable) = (new GpuTable(), new GpuTable());
        _instanceTable.Write<Instance>(_sorted.AsSpan(0, _count));
        if (_jointRows > 0)
            _jointTable!.Write<Vector4>(_joints.AsSpan(0, _jointRows));
    }

    /// <summary>Draws the objects in a range of queues.</summary>
    internal void Draw(int firstQueue, int endQueue)
    {
        if (_count == 0)
            return;
        BindTables();
        int at = 0;
        while (at < _count && (int)(_keys[at] >> 52) < firstQueue)
            at++;
        while (at < _count && (int)(_keys[at] >> 52) < endQueue)
        {
            ref var item = ref _items[_order[at]];
            int end = at + 1;
            while (end < _count && (int)(_keys[end] >> 52) < endQueue && CanShareCall(item, _items[_order[end]]))
                end++;
            SetUp(item, at);
            Call(item, end - at);
            at = end;
        }
    }

    /// <summary>Draws the shapes of all objects with one shader, for shadow maps.</summary>
    internal void DrawShapes(Shader shader)
    {
        if (_count == 0)
            return;
        BindTables();
        for (int at = 0, end; at < _count; at = end)
        {
            ref var item = ref _items[_order[at]];
            for (end = at + 1; end < _count && _keys[end] == _keys[at];)
                end++;
            shader.Program(item.Skinned).Use(at);
            Call(item, end - at);
        }
    }

    private void BindTables()
    {
        // Get this table first: creating it would replace the binding of another table.
        var materials = MaterialTable.Uploaded;
        GpuState.Bind(ShaderSource.InstanceUnit, _instanceTable!);
        GpuState.Bind(ShaderSource.MaterialUnit, materials);
        GpuState.Bind(ShaderSource.JointUnit, _jointTable!);
    }

    /// <summary>True if two objects can be drawn with one call.</summary>
    private static bool CanShareCall(in Item a, in Item b) =>
        a.Mesh == b.Mesh && a.Part == b.Part && a.Skinned == b.Skinned && a.Near == b.Near && a.Mirrored == b.Mirrored && a.Picture == b.Picture
        && (a.Material == b.Material || a.Material.Shader == b.Material.Shader && a.Material.HasTexturesOf(b.Material));

    private static void SetUp(in Item item, int firstInstance)
    {
        var shader = item.Material.Shader;
        SetUp(item.Material);
        if (item.Mirrored && shader.Parsed.Culling != Culling.None)
            GpuState.SetCulling(shader.Parsed.Culling == Culling.Back ? Culling.Front : Culling.Back);
        if (item.Picture.OrNull() is { } picture)
            GpuState.Bind(ShaderSource.FirstTextureUnit, picture.Uploaded);
        shader.Program(item.Skinned, item.Material.IsBare && item.Picture is null, item.Near).Use(firstInstance);
    }

    /// <summary>Sets the textures, blending and other state for a material.</summary>
    internal static void SetUp(Material material)
    {
        var source = material.Shader.Parsed;
        GpuState.SetBlend(source.Blend);
        GpuState.SetCulling(source.Culling);
        GpuState.SetDepth(source.DepthTest, source.DepthWrite);
        for (int i = 0; i < source.Textures.Count; i++)
        {
            var texture = material.Bound[i].OrNull();
            var used = texture is null && source.Textures[i].Plain == "depth" && ScreenPicture.Target.Depth is { } depth
                ? depth
                : (texture ?? PlainTextures.Find(source.Textures[i].Plain)).Uploaded;
            GpuState.Bind(ShaderSource.FirstTextureUnit + i, used);
        }
    }

    private static unsafe void Call(in Item item, int instances)
    {
        GpuState.Use(item.Mesh.Array);
        Gpu.Api.DrawElementsInstanced(PrimitiveType.Triangles, (uint)item.Part.IndexCount, DrawElementsType.UnsignedInt,
            (void*)(item.Part.FirstIndex * sizeof(int)), (uint)instances);
        DrawStats.DrawCalls++;
        DrawStats.Triangles += item.Part.IndexCount / 3 * instances;
    }
}
