/// <summary>How the lock of a chest looks. Each kind of chest has its own pictures, which the game loads when it needs them.</summary>
public class LockPickingAssets : BehaviourBase
{
    public Sprite background = null!;
    public Sprite center = null!;
    public Sprite pickHolder = null!;
    public Sprite lockedSprite = null!;
    public Sprite unlockedSprite = null!;

    // One picture for each width of the opening, from the outermost ring to the innermost.
    public List<Sprite> ring1 = [];
    public List<Sprite> ring2 = [];
    public List<Sprite> ring3 = [];
    public List<Sprite> ring4 = [];
    public List<Sprite> ring5 = [];
    public List<Sprite> ring6 = [];

    /// <param name="ring">From 0 to 5.</param>
    /// <returns>Null if there is no such picture.</returns>
    public Sprite? RingSprite(int ring, int variant)
    {
        var sprites = ring switch { 0 => ring1, 1 => ring2, 2 => ring3, 3 => ring4, 4 => ring5, 5 => ring6, _ => null };
        return sprites?.ElementAtOrDefault(variant);
    }
}
