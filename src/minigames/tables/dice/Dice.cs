namespace World_Challenge.Parlor_Game;

/// <summary>A die of a <see cref="DiceManager"/>. The player can pick it up.</summary>
public class Dice : BehaviourBase, IPointerDown, IPointerUp
{
    /// <summary>Dice that roll a little longer than planned are read later. After this time in seconds they are read as they lie.</summary>
    private const float LongestRoll = 3;

    public RigidBody body;
    public Collider meshCollider;

    /// <summary>The middle of the die, and then a point on each side. The number of the point is that of the side.</summary>
    public List<Transform> sideLocators = [];

    /// <summary>The dice of the two sides have different colours.</summary>
    [Authored] private SceneObject _playerLook;
    [Authored] private SceneObject _opponentLook;

    [Runtime] public DiceManager diceManager = null!;

    /// <summary>The side that was up when the die was read. 0 before that.</summary>
    [Runtime] public int faceValue;

    /// <summary>Whether the player may pick it up.</summary>
    [Runtime] public bool canSelect = true;

    public void Init(DiceManager inManager, bool isPlayers)
    {
        (diceManager, canSelect, body.IsKinematic) = (inManager, isPlayers, true);
        _playerLook.SetActive(isPlayers);
        _opponentLook.SetActive(!isPlayers);
    }

    /// <summary>Reads the side that is up. Of two equally high sides, the one with the higher number counts.</summary>
    public void GetFaceValue() => faceValue = HighestSide([.. sideLocators.Select(static side => side.Position.Y)]);

    /// <param name="heights">The height of the middle, and then of each side.</param>
    public static int HighestSide(IReadOnlyList<float> heights)
    {
        int highest = heights.Count - 1;
        for (int side = highest - 1; side > 0; side--)
        {
            if (heights[side] > heights[highest])
                highest = side;
        }
        return highest;
    }

    /// <summary>Throws the die towards the middle of its ring, and reads it.</summary>
    public IEnumerator Shoot()
    {
        var ring = SceneObject.Parent!.Transform;
        var way = -Transform.LocalPosition with { Y = Rng.Range(0.5f, 1f) * diceManager.shootHeightForce };
        body.IsKinematic = false;
        body.Kick(ring.DirectionToWorld(way) * diceManager.shootMagnitude);
        PlainDie.Whirl(body, way * (Rng.Range(2f, 4f) * diceManager.shootMagnitude));
        yield return Wait.Seconds(diceManager.rollWaitTime);
        for (float left = LongestRoll; left > 0 && PlainDie.Moves(body); left -= Clock.DeltaTime)
            yield return null;
        GetFaceValue();
        body.IsKinematic = true;
    }

    /// <summary>Lays the die down at a place, with the side up that was read.</summary>
    public IEnumerator LayFlat(Vector3 place, float seconds)
    {
        var (from, turned) = (Transform.Position, Transform.Rotation);
        var side = sideLocators[faceValue].Position - sideLocators[0].Position;
        var flat = Rotations.Between(side, Vector3.UnitY) * turned;
        yield return ParlorGame.CountDown(seconds, left =>
        {
            Transform.Position = Maths.Lerp(place, from, left / seconds);
            Transform.Rotation = Rotations.Slerp(flat, turned, left / seconds);
        });
        (Transform.Position, Transform.Rotation) = (place, flat);
    }

    /// <summary>Whether the die has been thrown and not been read yet.</summary>
    public bool IsRolling => !body.IsKinematic;

    /// <summary>Brings the die back to its place in the ring.</summary>
    /// <param name="inOffset">The first place of the ring.</param>
    /// <param name="inRotateAngle">The way around the ring from there to the die's place, in degrees.</param>
    public IEnumerator Reset(int inSpawnLocationIndex, Vector3 inOffset, float inRotateAngle)
    {
        SceneObject.SetParent(diceManager.spawnLocations[inSpawnLocationIndex].SceneObject, keepWorld: true);
        var (from, turned) = (Transform.LocalPosition, Transform.LocalRotation);
        var to = Vector3.Transform(inOffset, Rotations.FromAngles(0, inRotateAngle, 0));
        var end = Rotations.FromAngles(Rng.Range(0f, 360f), Rng.Range(0f, 360f), Rng.Range(0f, 360f));
        yield return ParlorGame.CountDown(diceManager.diceResetTime, left =>
        {
            float share = left / diceManager.diceResetTime;
            Transform.LocalPosition = Maths.Lerp(to, from, share);
            Transform.LocalRotation = Rotations.Lerp(end, turned, share);
        });
        (Transform.LocalPosition, Transform.LocalRotation) = (to, end);
        canSelect = inSpawnLocationIndex == 0;
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (canSelect && pointer.MovesMouse)
            diceManager.selectedDice = this;
    }

    /// <summary>A second finger doesn't let go of the die that the first one holds.</summary>
    public void OnPointerUp(PointerEvent pointer)
    {
        if (pointer.MovesMouse)
            diceManager.selectedDice = null;
    }
}
