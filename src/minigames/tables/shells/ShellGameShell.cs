namespace World_Challenge.Parlor_Game.Shell_Game;

/// <summary>One of the shells. It can sink into the table, through a disc of coloured light.</summary>
public class ShellGameShell : ManagedBehaviour, IPointerDown
{
    private static readonly Vector3 _axis = Vector3.UnitY;

    /// <summary>On while the player may choose.</summary>
    public Collider meshCollider;

    /// <summary>The disc. It has a twin that turns the other way.</summary>
    public Visual portalPlane;

    [Runtime] public bool hasBall, isInPortal;

    /// <summary>Whether the shell moves to a higher place in this shuffle, and across how many places.</summary>
    [Runtime] public bool right;
    [Runtime] public int spotsMoved;

    /// <summary>The place of the shell, from 0 to 4, and the one that it moves to.</summary>
    [Runtime] public int shuffleIndex, potentialShuffleIndex;
    [Runtime] public int shellPortalColorIndex;
    [Runtime] public ShellGame game = null!;

    private Visual _portalPlane2 = null!;
    private Vector3 _portalOpenScale;

    private Transform[] Discs => [portalPlane.Transform, _portalPlane2.Transform];

    public void Init()
    {
        _portalPlane2 = portalPlane.SceneObject.Copy(SceneObject, keepWorld: true).Get<Visual>()!;
        _portalOpenScale = portalPlane.Transform.LocalScale;
        ShowDiscs(false);
    }

    private void ShowDiscs(bool shown)
    {
        foreach (var disc in Discs)
            disc.SceneObject.SetActive(shown);
    }

    public void SetColor()
    {
        foreach (var disc in new[] { portalPlane, _portalPlane2 })
            disc.OwnMaterial()?.Color = game.portalColors[shellPortalColorIndex];
    }

    /// <summary>Moves the discs along with the shell, or leaves them where they are.</summary>
    public void HoldDiscs(bool below)
    {
        foreach (var disc in Discs)
            disc.SceneObject.SetParent(below ? SceneObject : game.SceneObject, keepWorld: true);
    }

    /// <summary>Opens the disc, lets the shell sink or rise through it, and closes the disc again.</summary>
    public IEnumerator ActivatePortal(bool inHide)
    {
        isInPortal = inHide;
        var from = Transform.LocalPosition;
        var to = from + new Vector3(0, inHide ? -game.portalDepth : game.portalDepth, 0);
        float third = game.portalShuffleSpeed * 0.33f;
        // The shadow would show where a hidden shell is, and where it goes.
        var shadow = Get<ContactShadow>()!;
        shadow.Enabled = inHide;
        Open(0);
        ShowDiscs(true);
        yield return ParlorGame.CountDown(third, left => Open(1 - left / third));
        HoldDiscs(below: false);
        shadow.Enabled = false;
        yield return ParlorGame.CountDown(third, left =>
        {
            Transform.LocalPosition = Maths.Lerp(to, from, left / third);
            Spin();
        });
        Transform.LocalPosition = to;
        shadow.Enabled = !inHide;
        HoldDiscs(below: true);
        yield return ParlorGame.CountDown(third, left => Open(left / third));
        Open(0);
        ShowDiscs(false);
    }

    private void Open(float share)
    {
        foreach (var disc in Discs)
            disc.LocalScale = _portalOpenScale * Maths.Clamp01(share);
        Spin();
    }

    private void Spin()
    {
        var turn = Rotations.Around(_axis, Clock.DeltaTime * game.portalSpinSpeed);
        portalPlane.Transform.LocalRotation *= turn;
        _portalPlane2.Transform.LocalRotation *= Quaternion.Conjugate(turn);
    }

    public void OnPointerDown(PointerEvent pointer) => game.ShellSelected(this);
}
