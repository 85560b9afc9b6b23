/// <summary>A coin in <see cref="CoinCatch"/>.</summary>
public class CatchTargetController : BehaviourBase
{
    [Authored] private Picture _image;

    /// <summary>Half the width of the coin.</summary>
    public float radius = 21;

    /// <summary>More than 1 for rare coins.</summary>
    public int value = 1;

    private CoinCatch _parentController = null!;

    /// <summary>Where the coin is on the board, and how far it moves in a second.</summary>
    public Vector2 Place { get; internal set; }
    public Vector2 Speed { get; internal set; }

    public bool IsAlive { get; private set; }
    public bool IsRare => value > 1;

    /// <summary>True once the coin has been in the umbrella.</summary>
    public bool IsCaught { get; internal set; }

    public void SetUp(CoinCatch parent, float x, float y)
    {
        (_parentController, IsAlive, Place) = (parent, true, new Vector2(x, y));
        Show();
    }

    internal void MakeRare(Sprite sprite, int rareValue) => (_image.Sprite, value) = (sprite, rareValue);

    internal void Show()
    {
        Transform.LocalPosition = new Vector3(Place, 0);
        // Coins roll to the side to which they move.
        Transform.LocalAngles -= new Vector3(0, 0, Speed.X / radius / 60 * Maths.ToDegrees);
    }

    public void Kill()
    {
        IsAlive = false;
        SceneObject.Destroy();
    }
}
