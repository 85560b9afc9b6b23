namespace World_Challenge.Casual_Game.Terra_Farming;

/// <summary>A hexagonal block: a cell of the board, or a part of a piece that the player drags.</summary>
public class TerrafarmingBlock : BehaviourBase
{
    public Visual faceRenderer;

    /// <summary>The edges, in the colour of plants that belong together. The first faces down, and the others follow counter-clockwise.</summary>
    public List<Visual> sideRenderers = [];

    /// <summary>The picture on the face, with its text.</summary>
    public SceneObject uiCanvasGroup;
    public Label faceText;
    public SpriteVisual faceImage;

    /// <summary>How long an effect flies from the block to a meter, and how high it rises before.</summary>
    public float particleToScoreTime = 0.5f, particleUpDist = 1;

    /// <summary>The cell of the rules that this block shows. Blocks of a piece have none.</summary>
    [Runtime] public TerraCell? Cell;

    /// <summary>For a block of a piece: its element, and the free cell below it.</summary>
    [Runtime] public int blockColorIndex;
    [Runtime] public TerrafarmingBlock? hoverBlock;
    [Runtime] public bool isCollector;

    /// <summary>The point to which lights and harvested plants rise before they fly on.</summary>
    internal Vector3 PlaceAbove => Transform.Position + new Vector3(0, particleUpDist, 0);

    public Color FaceColor
    {
        get => faceRenderer.Material!.Color;
        set => faceRenderer.OwnMaterial()!.Color = value;
    }

    /// <summary>Shows an element or a collector.</summary>
    public void Show(Sprite picture, Color color)
    {
        FaceColor = color;
        faceImage.Sprite = picture;
        uiCanvasGroup.SetActive(true);
    }

    public void ShowValue(int value)
    {
        faceText.Text = $"{value}";
        faceText.SceneObject.SetActive(true);
    }

    /// <summary>Shows an empty cell.</summary>
    public void ReSetColor(Color inFaceColor, Color inSideColor)
    {
        Tweens.Kill(Transform);
        Transform.LocalScale = Vector3.One;
        FaceColor = inFaceColor;
        uiCanvasGroup.SetActive(false);
        faceText.SceneObject.SetActive(false);
        ColorSides(inSideColor);
    }

    internal void ColorSides(Color color)
    {
        for (int side = 0; side < sideRenderers.Count; side++)
            Link(side, color);
    }

    /// <summary>Shows that the block belongs to the neighbour at this side.</summary>
    public void Link(int side, Color color) => sideRenderers[side].OwnMaterial()!.Color = color;

    internal Tween Resize(float scale, float seconds)
    {
        Tweens.Kill(Transform, complete: true);
        return Transform.TweenScale(scale, seconds).Eased(Ease.Linear);
    }
}
