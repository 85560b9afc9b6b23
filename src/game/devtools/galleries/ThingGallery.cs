/// <summary>Shows the models of things in rows, such as a family of furniture.</summary>
public sealed class ThingGallery : Behaviour
{
    [ChartList, ChartDef("CraftableItem")] public ChartDefList things = new();

    /// <summary>Shows the things in these dyes, the first for their first area and so on.</summary>
    [ChartList, ChartDef("CraftableItem")] public ChartDefList dyes = new();
    public int columns = 6;
    public float columnWidth = 2.2f;
    public float rowHeight = 2.4f;

    protected override void OnStart()
    {
        for (int i = 0; i < things.Count; i++)
        {
            if (things[i].GetComponent<GetModelDefComponent>() is not { } loader)
                continue;
            var place = new SceneObject(things[i].defName, SceneObject);
            place.Transform.LocalPosition = new Vector3((columns / 2f - 0.5f - i % columns) * columnWidth, -(i / columns) * rowHeight, 0);
            place.Transform.LocalAngles = things[i].GetComponent<Icon3DDefComponent>()?.rotation ?? Vector3.Zero;
            loader.GetModel(place, place, null, item: dyes.Count > 0 ? Dyed(things[i]) : null, def: things[i]);
        }
    }

    private Item Dyed(BaseDef thing)
    {
        var colors = ColorableItemComponent.CreateFromDef(thing);
        for (int i = 0; i < dyes.Count; i++)
            colors.SetColor(dyes[i].GetComponent<ColorDefComponent>()!.color, i);
        return colors.item;
    }
}
