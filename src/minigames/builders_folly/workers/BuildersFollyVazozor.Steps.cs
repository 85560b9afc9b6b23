/*
 * Carries a worker through a run as a state machine driven by steps. UpdateMove slides the worker
 * between two cells during a step, and UpdateUnitMove ends the step: it counts down work at a
 * station, springs a trap, moves on to the next cell or calls Arrive. Arrive chooses between a
 * dead end, a delivery and waiting at a station's entrance. UseStation starts the work whose end
 * sends the worker off with the product. Dead ends, waiting, finished deliveries and knockouts
 * each report to Game.ResourceDelivered.
 */
using static BuildersFollyData;

// What a worker does in each step of the run, and at the end of its way.
public partial class BuildersFollyVazozor
{
    /// <summary>Moves the worker within a step.</summary>
    /// <param name="left">The share of the step that is left.</param>
    public void UpdateMove(float left)
    {
        if (state != EState.GotoPathPartEnd)
            return;
        // The share left falls from 1 to 0, so the target comes first: with 0.25 left, the worker
        // has gone three quarters of the way from _startPos.
        Transform.Position = Vector3.Lerp(Target.position, _startPos, Math.Clamp(left, 0, 1));
        if (Clock.Time < _nextFootstep)
            return;
        _nextFootstep = Clock.Time + footstepDelay;
        BuildersFollyAudio.PlayVazozorSteps();
    }

    /// <summary>Ends a step.</summary>
    public void UpdateUnitMove()
    {
        if (state == EState.OutputBuilding)
        {
            if (--stationMoveWaits == 0)
                FinishBuilding();
            return;
        }
        if (state != EState.GotoPathPartEnd)
            return;
        // The trap was found when this step began, but springs only now that the worker has walked
        // into it. It comes before the check for the path's end, so a trapped worker never
        // arrives.
        if (trapped)
        {
            state = EState.Trapped;
            Stand();
            Game.tileManager.SetPathTrapped(Target.gridXspot, Target.gridZspot);
            StartRoutine(VazozorKO());
            return;
        }
        // Lands exactly on the cell, whatever the last frame left over, and starts the next step
        // from there.
        Transform.Position = _startPos = Target.position;
        if (currentPathIndex == pathPart!.pathGridSpots.Count - 1)
        {
            Arrive();
            return;
        }
        currentPathIndex++;
        if (currentPathIndex < pathPart.pathGridSpots.Count - 1)
            TurnOn();
        // Looks at the step ahead, so currentPathIndex must have moved on already. The answer is
        // used when that step ends.
        trapped = Game.tileManager.SawTrapChq(this);
    }

    private void Arrive()
    {
        Stand();
        if (outputStation is not { } station)
        {
            state = EState.DeadEnd;
            Game.ResourceDelivered();
        }
        else if (station.stationType == EStationType.Deliver)
        {
            state = EState.Deliver;
            TurnOn();
            StartRoutine(DeliverWait());
        }
        else
        {
            state = EState.WaitForOtherVazozor;
            TurnOn();
            // inputState runs parallel to inputVazozor, so the worker must be entered there
            // already. Otherwise the index is -1 and the next line throws.
            int entrance = Array.LastIndexOf(station.inputVazozor, this);
            station.inputState[entrance] = Station.EPortState.VazozorWaiting;
            vazozorManager.StationPortChq(station);
            Game.ResourceDelivered();
        }
    }

    private IEnumerator DeliverWait()
    {
        outputStation!.buildersFollyTile.OrNull()?.AnimationDelivered();
        After(deliverAudioWaitTime, static () =>
        {
            BuildersFollyAudio.PlayStingerDelivered01();
            BuildersFollyAudio.PlayDeliverBoxGears();
        });
        // The sounds run in routines of their own, so only deliverTime delays the delivery itself.
        yield return Wait.Seconds(deliverTime);
        outputStation.inputState[0] = Station.EPortState.VazozorWaiting;
        outputStation.buildersFollyTile.OrNull()?.GetInChildren<BuildersFollyCartLoad>()?.Add(resource, resourceColor);
        // BuildersFollyGoods hides what a celebrating worker carries, so the good leaves its hands
        // just as it drops into the cart.
        vazozorManager.Celebrate(this, CelebrateTypeOf());
        Game.ResourceDelivered();
        After(jumpAudioWaitTime, BuildersFollyAudio.PlayStingerDelivered02);
    }

    /// <summary>Plays a sound later, unless the run has been stopped until then.</summary>
    private void After(float seconds, Action sound)
    {
        StartRoutine(Steps());

        IEnumerator Steps()
        {
            yield return Wait.Seconds(seconds);
            sound();
        }
    }

    /// <summary>What the delivery is worth.</summary>
    public ECelebrateType CelebrateTypeOf() => ReferenceEquals(resource, Game.junkResource) ? ECelebrateType.Fail
        : Array.Exists(Game.currentLevelData!.goals, goal => ReferenceEquals(goal.goalResource, resource) && goal.dyeColor == resourceColor)
            ? ECelebrateType.Goal : ECelebrateType.Success;

    public void Celebrate(ECelebrateType type)
    {
        // Set for failures too, which only go without the dance.
        state = EState.Celebrate;
        if (type != ECelebrateType.Fail)
            Animator.OrNull()?.Play("Dance");
        if (type == ECelebrateType.Goal)
            BuildersFollyAudio.PlayVazozorSparkle();
        ShowAtHead(type switch { ECelebrateType.Fail => fxFail, ECelebrateType.Success => fxSuccess, _ => fxConfetti });
    }

    /// <summary>Begins to work at the station that the worker will carry the product away from.</summary>
    public void UseStation()
    {
        state = EState.OutputBuilding;
        // UpdateUnitMove subtracts before it compares with 0. With 2 waits the count starts at 3,
        // and the third step's end finishes the work.
        stationMoveWaits = Game.stationMoveWaits + 1;
        if (inputStation!.buildersFollyTile.OrNull() is not { } tile)
            return;
        tile.AnimationTrigger(true);
        if (tile is BuildersFollyStationTile { fxStation: var effect } && effect.Exists())
            effect.Copy((tile.fxAttachPoint.OrNull() ?? tile.Transform).SceneObject, active: true).Destroy(EffectSeconds);
    }

    private void FinishBuilding()
    {
        ShowAtHead(ReferenceEquals(resource, Game.junkResource) ? fxFail : fxSuccess);
        vazozorManager.StationBuildComplete(inputStation!);
        inputStation!.outputState = Station.EPortState.Empty;
        inputStation.buildersFollyTile.OrNull()?.AnimationTrigger(false);
        currentPathIndex = 0;
        SetOff();
        StartRoutine(TurnAndWalk());
    }

    /// <summary>A saw and the worker would pass through each other. The worker is thrown back to before the saw's track.</summary>
    public void CrossedSaw(BuildersFollyGridSpot[] track)
    {
        // Starts two cells back, since VazozorKO throws to the cell before currentPathIndex
        // anyway. From index 5, with cells 3 and 2 on the track and cell 1 clear, the index
        // becomes 2 and the worker lands on cell 1. If no cell is clear, the index stays.
        for (int i = currentPathIndex - 2; i >= 0; i--)
        {
            if (Array.Exists(track, pathPart!.pathGridSpots[i].IsAt))
                continue;
            currentPathIndex = i + 1;
            return;
        }
    }

    /// <summary>Throws the worker back to the cell before. There it turns on the spot until the run is over.</summary>
    private IEnumerator VazozorKO()
    {
        var (from, to) = (Transform.Position, pathPart!.pathGridSpots[Math.Max(0, currentPathIndex - 1)].position);
        float way = Vector3.Distance(from, to);
        // Counts distance, not time. If both places are the same, the loop is skipped and nothing
        // is divided by zero.
        for (float gone = 0; gone < way; gone += Clock.DeltaTime * vazozorKOSpeed)
        {
            Transform.Position = Vector3.Lerp(from, to, gone / way);
            yield return null;
        }
        Transform.Position = to;
        Game.ResourceDelivered();
        // Right is read anew in each round and turns along with the worker, so the spinning goes
        // on until the state changes.
        while (state == EState.Trapped)
            yield return TurnTo(Transform.Right);
    }
}
