namespace World_Challenge.Puzzle;

/// <summary>A small statue of three rings. It is solved when all of them face the same way as its base. Each player has their own.</summary>
public class RingStatue : WorldPuzzle
{
    private const float Tolerance = 1, TurnSeconds = 0.35f, SeenSeconds = 1.6f;
    private const string ColorProperty = "_Color", MarkerName = "Marker";

    /// <summary>The tints of a ring's marker: for a ring that faces the right way, and for all others.</summary>
    public Color onColor = Color.White, offColor = Color.White;

    /// <summary>How far a click turns a ring, in degrees.</summary>
    public float rotationIncrement = 45;
    public WiredEvent onTurned = new();
    public WiredEvent onSolved = new();

    [Runtime] public SceneObject? baseRing, bottomRing, middleRing, topRing;

    /// <summary>Where the base faces, in degrees.</summary>
    [Runtime] public float targetRotation;

    public override void InitializePuzzle()
    {
        base.InitializePuzzle();
        baseRing = SceneObject.Find("Base");
        bottomRing = SceneObject.Find("Ring_Bottom");
        middleRing = SceneObject.Find("Ring_Middle");
        topRing = SceneObject.Find("Ring_Top");
        targetRotation = baseRing!.Transform.Angles.Y;
        while (Array.TrueForAll(Rings, IsAligned))
            Loosen();
        foreach (var ring in Rings)
            UpdateColor(ring, IsAligned(ring) ? 1 : 0);
    }

    private SceneObject[] Rings => [bottomRing!, middleRing!, topRing!];

    /// <summary>Turns the rings of a solved statue at random, so that it can be solved again.</summary>
    private void Loosen()
    {
        int steps = (int)(360 / rotationIncrement);
        foreach (var ring in Rings)
            ring.Transform.LocalRotation *= Rotations.FromAngles(0, Rng.Range(1, steps) * rotationIncrement, 0);
    }

    public SceneObject GetRingByIndex(int ringIndex) => ringIndex switch { 2 => topRing!, 1 => middleRing!, _ => bottomRing! };

    [Callable]
    public void LeftControlClicked(int ringIndex) => Rotate(GetRingByIndex(ringIndex), 1);

    [Callable]
    public void RightControlClicked(int ringIndex) => Rotate(GetRingByIndex(ringIndex), -1);

    [Callable]
    public void ExitClicked()
    {
        if (puzzleState == EPuzzleState.PLAYING)
            QuitPuzzle();
    }

    public void Rotate(SceneObject ring, int direction)
    {
        if (puzzleState != EPuzzleState.PLAYING)
            return;
        float angle = rotationIncrement * direction;
        ring.Transform.LocalRotation *= Rotations.FromAngles(0, angle, 0);
        // The ring has its new direction at once. What the player sees of it follows.
        foreach (var part in ring.Children)
        {
            Tweens.Kill(part.Transform);
            part.Transform.LocalAngles = new Vector3(0, Maths.DeltaAngle(angle, part.Transform.LocalAngles.Y), 0);
            part.Transform.TweenLocalRotation(Vector3.Zero, TurnSeconds).Eased(Ease.OutQuad);
        }
        onTurned.Invoke();
        CheckState();
    }

    /// <summary>The angles may differ by nearly 360 degrees and still be the same direction.</summary>
    public bool IsAligned(SceneObject ring) => MathF.Abs(Maths.DeltaAngle(ring.Transform.Angles.Y, targetRotation)) < Tolerance;

    public void CheckState()
    {
        bool isSolved = true;
        foreach (var ring in Rings)
        {
            bool isAligned = IsAligned(ring);
            isSolved &= isAligned;
            UpdateColor(ring, isAligned ? 1 : 0);
        }
        if (isSolved)
            CompletePuzzle();
    }

    public override void CompletePuzzle()
    {
        puzzleState = EPuzzleState.WIN;
        onSolved.Invoke();
        StartRoutine(EndLater());
    }

    /// <summary>Players want to see what they have done.</summary>
    private IEnumerator EndLater()
    {
        encounterHUD.OrNull()?.SetActive(false);
        yield return Wait.Seconds(SeenSeconds);
        EndPuzzle();
    }

    public void UpdateColor(SceneObject ring, int state) =>
        ring.Find(MarkerName).OrNull()?.Transform.SetAllChildColors(ColorProperty, state != 0 ? onColor : offColor, shared: false);
}
