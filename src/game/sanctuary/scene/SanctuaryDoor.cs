/// <summary>Opens when the player's creature comes near. The parts of the model that move are called "pivot".</summary>
public class SanctuaryDoor : ManagedBehaviour
{
    /// <summary>One leaf of the door.</summary>
    public class DoorPivot(Transform pivot, float open, float closed)
    {
        public Transform pivot { get; } = pivot;
        public Vector3 openRotation { get; } = new(0, open, 0);
        public Vector3 closeRotation { get; } = new(0, closed, 0);
        /// <summary>
        /// A leaf starts out closed and isOpen starts out false, so the two agree and no sound
        /// plays until the player first comes near.
        /// </summary>
        public Quaternion desiredRotation { get; set; } = Rotations.FromAngles(0, closed, 0);
        public bool isOpen { get; set; }
    }

    private readonly List<DoorPivot> _doorPivots = [];

    /// <summary>
    /// Distances are in the units of the world. _openCloseTime is a rate and not a duration: a
    /// higher value makes the leaves swing faster.
    /// </summary>
    [Authored] private float _openDistance = 5, _forceOpenDistance = 3.5f, _openCloseTime = 5, _dot;
    [Authored] private bool _flipRotation;

    /// <summary>Lets the door open to the other side. Has an effect only before the door starts.</summary>
    public void FlipRotation() => _flipRotation = true;

    protected override void MStart()
    {
        base.MStart();
        foreach (var pivot in Transform.FindChildrenByName("pivot"))
        {
            bool isRight = CoreSharedUtils.CaseInsensitiveContains(pivot.Name, "pivotR");
            // Angles count as turns, so 290 is the same as -70. A left leaf swings from 0 by 70
            // degrees, a right one from 180 by 80. Flipped leaves turn the opposite way, to 100
            // and to -260.
            var (open, closed) = (isRight, _flipRotation) switch
            {
                (false, false) => (290, 0),
                (true, false) => (260, 180),
                (false, true) => (100, 0),
                (true, true) => (-260, -180),
            };
            _doorPivots.Add(new DoorPivot(pivot, open, closed));
        }
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if ((Avatar_Local.instance.OrNull()?.Transform).OrNull() is not { } player)
            return;
        foreach (var leaf in _doorPivots)
        {
            if (!leaf.pivot.Exists())
                continue;
            var way = leaf.pivot.Position - player.Position;
            float distance = way.Length();
            // Within _forceOpenDistance the direction doesn't matter. Between the two distances
            // the player must also face the leaf: with the defaults, at 4 it opens for a player
            // who looks at it and closes once they turn away, while at 3 it stays open.
            bool isOpen = distance <= _forceOpenDistance || distance <= _openDistance && Vector3.Dot(way, player.Forward) > _dot;
            if (isOpen != leaf.isOpen)
                Swing(leaf, isOpen);
            // Each frame covers a share of the remaining angle, about 0.08 at 60 frames a second,
            // so the swing slows towards its end. The limit of 1 keeps a long frame from
            // overshooting.
            float share = MathF.Min(_openCloseTime * Clock.DeltaTime, 1);
            leaf.pivot.LocalRotation = Quaternion.Lerp(leaf.pivot.LocalRotation, leaf.desiredRotation, share);
        }
    }

    private void Swing(DoorPivot leaf, bool isOpen)
    {
        leaf.isOpen = isOpen;
        leaf.desiredRotation = Rotations.FromAngles(isOpen ? leaf.openRotation : leaf.closeRotation);
        if ((SanctuaryController.instance.OrNull()?.layoutData).OrNull() is { } sounds)
            (isOpen ? sounds.audioDoorOpen : sounds.audioDoorClose).Play(SceneObject);
    }
}
