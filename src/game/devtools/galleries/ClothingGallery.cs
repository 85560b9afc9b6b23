using System.Globalization;

/// <summary>Shows clothing in rows, each piece on a creature of its own.</summary>
public sealed class ClothingGallery : Behaviour
{
    private const float ColumnWidth = 1.05f;
    private const float RowHeight = 1.3f;

    /// <summary>The pieces to show. If the list is empty, all clothing is shown, sorted by its place on the body.</summary>
    [ChartList, ChartDef("CraftableItem")] public ChartDefList clothes = new();

    /// <summary>The creatures take turns to wear the pieces.</summary>
    [ChartList, ChartDef("CraftableItem")] public ChartDefList looks = new();

    /// <summary>Each piece is shown once for each of these rotations, in degrees.</summary>
    public List<float> turns = [20];
    public int columns = 9;

    protected override void OnStart()
    {
        int shown = 0;
        foreach (var piece in clothes.Count > 0 ? clothes.Defs : AllClothes())
        {
            foreach (float turn in turns)
                Stand(piece, looks[shown / turns.Count % looks.Count], shown++, turn);
        }
    }

    private static List<BaseDef> AllClothes() =>
        [.. CraftableItemChartData.AllDefs.Where(static def => def.HasComponent<ActorClothingDefComponent>())
            .OrderBy(static def => int.Parse(def.GetComponent<ActorClothingDefComponent>()!.attachNodeGroupDefID, CultureInfo.InvariantCulture))];

    private void Stand(BaseDef piece, BaseDef lookDef, int place, float turn)
    {
        if (lookDef.GetComponent<ActorInfoDefComponent>() is not { } look)
            return;
        var worn = new ActorInfoClothingItem { clothingItemDefID = piece.defID ?? "", attached = true };
        if (piece.HasComponent<ColorableDefComponent>())
            worn.CopyColors(ColorableItemComponent.CreateFromDef(piece));
        var info = look.serializedActorInfo.Clone<ActorInfo>();
        info.clothingItems.Clear();
        info.clothingItems.Add(worn);
        var creature = new SceneObject(piece.defName, SceneObject).Add<ActorBase>();
        creature.Transform.LocalPosition = new Vector3((columns / 2f - 0.5f - place % columns) * ColumnWidth, -(place / columns) * RowHeight, 0);
        creature.Transform.LocalAngles = new Vector3(0, turn, 0);
        creature.SetNewInfo(info);
    }
}
