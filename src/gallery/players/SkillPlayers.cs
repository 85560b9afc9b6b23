/// <summary>Holds the key of the lowest note.</summary>
public class PianoPlayer : QuickGamePlayer
{
    private static readonly Key[] _lanes = [Key.A, Key.S, Key.D, Key.F];

    public override string Name => "Piano";

    public override void Play(QuickGamesBase game, bool wins)
    {
        var next = game.SceneObject.GetInChildren<PianoRollController>()!.Beats.Find(static beat => !beat.IsOver);
        if (wins && next.Exists())
            Hold([.. _lanes.Where((_, lane) => next.Keys[lane])]);
    }
}

/// <summary>Hits each mole as soon as it looks out.</summary>
public class WhackAMolePlayer : QuickGamePlayer
{
    private static readonly Key[] _arrows = [Key.UpArrow, Key.RightArrow, Key.DownArrow, Key.LeftArrow];

    public override string Name => nameof(WhackAMole);

    public override void Play(QuickGamesBase game, bool wins)
    {
        var holes = game.SceneObject.GetAllInChildren<WhackAMoleHoleController>();
        if (wins)
            Hold([.. _arrows.Where((_, hole) => !holes[hole].IsDown)]);
    }
}

/// <summary>Pushes a key in while the keyhole stands upright, or while it doesn't.</summary>
public class TimedLockPlayer : QuickGamePlayer
{
    public override string Name => nameof(TimedLock);

    public override void Play(QuickGamesBase game, bool wins)
    {
        var next = ((TimedLock)game).locks.Find(static one => one.Rotating);
        TapIf(Key.Space, next.Exists() && next.key.SceneObject.Active && next.IsUpright(wins ? 10 : 30) == wins);
    }
}

/// <summary>Stops each cursor in the middle, or near an end.</summary>
public class TimingPlayer : QuickGamePlayer
{
    public override string Name => nameof(Timing);

    public override void Play(QuickGamesBase game, bool wins)
    {
        var next = game.SceneObject.GetAllInChildren<TimingCursorController>().Find(static cursor => cursor.moving);
        if (!next.Exists())
            return;
        float away = MathF.Abs(next.Transform.LocalPosition.X);
        TapIf(Key.Space, wins ? away < 16 : away > 240);
    }
}

/// <summary>Leads the crab to the next little one.</summary>
public class MoveToPlayer : QuickGamePlayer
{
    public override string Name => nameof(MoveTo);

    public override void Play(QuickGamesBase game, bool wins)
    {
        var crabs = (MoveTo)game;
        if (wins && crabs.targetLocators.Count > 0)
            Hand.PointAt(new Vector2(crabs.targetLocators[0].Position.X, crabs.targetLocators[0].Position.Y));
    }
}

/// <summary>Takes the bread to the corner that is furthest from all bees whenever one comes near, or lets them have it.</summary>
public class KeepAwayPlayer : QuickGamePlayer
{
    private const float Near = 160;

    public override string Name => "KeepAway";

    public override void Play(QuickGamesBase game, bool wins)
    {
        var meadow = (MoveTo)game;
        if (!wins || DistanceToBees(meadow.thingToMove.Position) > Near)
            return;
        var field = meadow.thingToMove.SceneObject.Parent!.Transform;
        PointAt(new Vector3[] { new(-500, -280, 0), new(-500, 280, 0), new(500, -280, 0), new(500, 280, 0) }
            .Select(field.ToWorld).MaxBy(DistanceToBees));

        float DistanceToBees(Vector3 place) => meadow.targetLocators.Min(bee => Vector3.Distance(bee.Position, place));
    }
}

/// <summary>Casts when the rod points to the golden fish.</summary>
public class CatchFishPlayer : QuickGamePlayer
{
    private const float Precise = 5;

    public override string Name => nameof(CatchFish);
    public override bool CanLose => false;

    public override void Play(QuickGamesBase game, bool wins)
    {
        var pond = (CatchFish)game;
        var way = pond.targets[^1].LocalPosition - pond.aimer.LocalPosition;
        float angle = MathF.Atan2(way.Y, way.X) / Maths.ToRadians;
        TapIf(Key.Space, MathF.Abs(Maths.DeltaAngle(angle, pond.aimer.LocalAngles.Z)) < Precise);
    }
}

/// <summary>Brings the lamp below the spark, or keeps away from it.</summary>
public class CatchObjectPlayer : QuickGamePlayer
{
    public override string Name => nameof(CatchObject);

    public override void Play(QuickGamesBase game, bool wins)
    {
        var sky = (CatchObject)game;
        float way = sky.objectToCatch.LocalPosition.X - sky.catcher.LocalPosition.X;
        bool isBelow = MathF.Abs(way) < 20;
        bool goesRight = wins ? way > 0 : sky.objectToCatch.LocalPosition.X <= 0;
        TapIf(goesRight ? Key.RightArrow : Key.LeftArrow, isBelow != wins);
    }
}

/// <summary>Pushes the pick in while the opening of the next ring is before it, or while it isn't.</summary>
public class LockPickingPlayer : QuickGamePlayer
{
    public override string Name => "LockPicking";

    public override void Play(QuickGamesBase game, bool wins)
    {
        var next = game.SceneObject.GetAllInChildren<LockPickingRingController>().Find(static ring => ring.moving && ring.rotationSpeed != 0);
        TapIf(Key.Space, next.Exists() && next.CanPickEnterRing() == wins);
    }
}

/// <summary>Holds the rain over the cinder.</summary>
public class DouseCinderPlayer : QuickGamePlayer
{
    public override string Name => nameof(DouseCinder);
    public override bool CanLose => false;

    public override void Play(QuickGamesBase game, bool wins)
    {
        var cinder = (DouseCinder)game;
        float way = cinder.obj_cinder.Transform.Position.X - cinder.obj_cloud.Transform.Position.X;
        Hold([Key.Space, .. way > 20 ? [Key.RightArrow] : way < -20 ? [Key.LeftArrow] : Array.Empty<Key>()]);
    }
}
