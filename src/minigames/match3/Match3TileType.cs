/// <summary>How a kind of tile looks. Boosters are films: their pictures are shown one after another.</summary>
public class Match3TileType : Asset
{
    /// <summary>The kind, as the rules number it.</summary>
    public int typeValueOnServer;

    /// <summary>Colours what the tiles leave behind.</summary>
    public Color tileBaseColor = Color.White;
    public Sprite? sprite;
    public Sprite? blockerEgg;
    public List<Sprite> boosterFlyerVertical = [];
    public List<Sprite> boosterFlyerHorizontal = [];

    /// <summary>A twin trouble before it goes off for the first time, and between its two explosions.</summary>
    public List<Sprite> boosterTwinTrouble1 = [], boosterTwinTrouble2 = [];
    public List<Sprite> boosterPeacock = [];

    /// <summary>The effect that plays when a tile of this kind disappears. Null for flying feathers.</summary>
    public SceneObject? standardRemovalFxPrefab;

    /// <summary>The film of a booster. Null for those that look like the tile that they were.</summary>
    public List<Sprite>? FilmOf(BoosterType booster) => booster switch
    {
        BoosterType.FlyerHorizontal => boosterFlyerHorizontal,
        BoosterType.FlyerVertical => boosterFlyerVertical,
        BoosterType.TwinTrouble => boosterTwinTrouble1,
        BoosterType.DelayedTwinTrouble or BoosterType.DelayedDoubleTwinTrouble => boosterTwinTrouble2,
        BoosterType.ColorBomb => boosterPeacock,
        _ => null,
    };
}
