/// <summary>How a kind of tile looks.</summary>
public class Match3TileType : Asset
{
    /// <summary>The kind, as the rules number it.</summary>
    public int typeValueOnServer;

    /// <summary>Colours what the tiles leave behind.</summary>
    public Color tileBaseColor = Color.White;
    public Sprite? sprite;
}
