using System.Numerics;

namespace Tamsel.Benchmarks;

/// <summary>What the game tests in each frame in which a player drags furniture. Pieces elsewhere in the room should cost nothing.</summary>
internal sealed class Furnishing : Ratio
{
    private const int Side = 18;

    private const int SurfaceLayer = 8;

    private SanctuaryObjectBase? _full, _empty;

    internal override string What => "dragging a chair among 323 pieces";
    internal override string Against => "dragging it through an empty room";
    internal override double Aim => 2;

    protected override void SetUp()
    {
        Layers.Define(SurfaceLayer, "Sanctuary");
        // Only the manager's settings are needed. It stays switched off, because the rest of the game is missing.
        var home = new SceneObject("Home");
        home.SetActive(false);
        SanctuaryManager.instance = home.Add<SanctuaryManager>();
        (_full, _empty) = (MakeRoom(Side, Vector3.Zero), MakeRoom(1, new Vector3(100, 0, 0)));
        if (!_full.DoesFit(out _) || !_empty.DoesFit(out _))
            throw new InvalidOperationException("the chairs don't fit where they stand");
    }

    /// <returns>The chair that is dragged.</returns>
    private static SanctuaryObjectBase MakeRoom(int side, Vector3 at)
    {
        var floor = new SceneObject("Floor") { Layer = SurfaceLayer };
        floor.Add<BoxCollider>(static box => box.Size = new Vector3(60, 0.1f, 60));
        floor.Transform.Position = at;
        SanctuaryObjectBase? first = null;
        for (int i = 0; i < side * side; i++)
        {
            var piece = new SceneObject("Piece").Add<SanctuaryObjectBase>();
            piece.MovePosition(at + new Vector3(i % side, 0.55f, i / side) * new Vector3(2, 1, 2));
            piece.meshCollider = new SceneObject("MeshCollider", piece.SceneObject).Add<MeshCollider>(static shape => shape.Mesh = Mesh.Cube);
            if (i == 0)
                first = piece;
        }
        return first!;
    }

    private static void Drag(SanctuaryObjectBase chair)
    {
        chair.MovePosition(chair.Transform.Position + new Vector3(0.0001f, 0, 0));
        for (int i = 0; i < 3; i++)
            chair.DoesFit(out _);
        chair.MovePosition(chair.Transform.Position - new Vector3(0.0001f, 0, 0));
    }

    protected override void Run() => Drag(_full!);
    protected override void RunReference() => Drag(_empty!);
}
