// How the birds fly, frame by frame.
public partial class Birds
{
    /// <summary>
    /// Nothing moves until SetBirdsActive has run. After the flock is removed the list is empty, so
    /// this also stops later frames.
    /// </summary>
    protected override void MUpdate()
    {
        base.MUpdate();
        if (!_birdsActive || _birdInfos.Count == 0)
            return;
        ChangeAnimation();
        // The leader moves last, so that the others follow its old position.
        for (int i = _birdInfos.Count - 1; i >= 0; i--)
        {
            // Fly returns false once it has emptied _birdInfos, and going on would index into an
            // empty list.
            if (!Fly(_birdInfos[i], followsPath: i == 0 || _followOrder == EFollowOrder.INDIVIDUAL))
                return;
        }
    }

    /// <summary>
    /// Only the bird at _birdIndex, or the last bird if the flock is smaller, gets new random
    /// values. Its timer begins at 0, so the first frame picks one.
    /// </summary>
    private void ChangeAnimation()
    {
        var bird = _birdInfos[Math.Min(_birdIndex, _birdInfos.Count - 1)];
        bird.animTimer -= Clock.DeltaTime;
        if (bird.animTimer > 0)
            return;
        bird.animTimer = Rng.Range(_randomAnimChangeMin, _randomAnimChangeMax);
        if (_possibleRandom.Count > 0)
            bird.animator.SetFloat(_parameterRandom, _possibleRandom[Rng.Range(0, _possibleRandom.Count)]);
    }

    /// <returns>False if the flock was removed at the end of its path.</returns>
    private bool Fly(BirdInfo bird, bool followsPath)
    {
        float seconds = Clock.DeltaTime;
        var place = bird.spawnedModel.Transform;
        Vector3 aim;
        if (followsPath)
        {
            if (!FindWay(bird, place.Position, seconds))
                return false;
            bird.followTarget = _path[bird.pathIdx];
            aim = bird.followTarget.Position;
        }
        else
        {
            // MakeBird gives birds that follow others a target, so it is not null here.
            var target = bird.followTarget!;
            var offset = bird.formationOffset;
            // The offset is measured along the target's own axes, so the formation turns with the
            // bird it follows.
            aim = target.Position + target.Right * offset.X + target.Up * offset.Y + target.Forward * offset.Z;
        }

        float away = Vector3.Distance(place.Position, aim);
        bool isOnCourse = followsPath || away < _followDistance;
        // A follower near its place slows down, so it does not overtake. With the defaults, one
        // that is 3 away gains 10 per second up to 6. Within 1 it loses 10 per second, and its
        // limit drops to 5 at once.
        float change = !followsPath && isOnCourse ? -_moveAccel : _moveAccel;
        bird.moveSpeed = Math.Clamp(bird.moveSpeed + change * seconds, 0, isOnCourse ? _moveSpeed : _catchupMoveSpeed);
        if (away > 1e-4f)
            place.Rotation = Quaternion.Lerp(place.Rotation, Rotations.Look(aim - place.Position),
                Maths.Clamp01(seconds * (isOnCourse ? _turnSpeed : _catchupTurnSpeed)));
        // The bird flies where it is facing, not straight at the aim, so its turn speed shapes the
        // curve.
        place.Position += place.Forward * (bird.moveSpeed * seconds);
        return true;
    }

    private bool FindWay(BirdInfo bird, Vector3 from, float seconds)
    {
        if (Vector3.Distance(from, _path[bird.pathIdx].Position) > bird.pathDetection)
        {
            // The accepted distance grows with time. Otherwise a bird could circle around a point without ever reaching it.
            bird.pathDetection += _pathDetectionScalar * seconds;
            return true;
        }
        // The tolerance that grew on the way to this point must not carry over to the next one.
        bird.pathDetection = _pathDetection;
        if (_pathOrder == EPathOrder.RANDOM)
        {
            bird.pathIdx = GetRandomPathIdx(bird.pathIdx);
            return true;
        }
        bird.pathIdx = (bird.pathIdx + 1) % _path.Count;
        // Index 0 after the step means that the last point was reached: with 4 points, 3 becomes
        // 0. One bird's arrival ends the whole flock, even if the birds fly individually.
        if (bird.pathIdx != 0 || !_killAtEndOfLinearPath)
            return true;
        KillAtEndOfLinearPath();
        return false;
    }

    /// <summary>A random point of the path, but never the current one.</summary>
    public int GetRandomPathIdx(int inCurrentIdx)
    {
        // Draws from one value fewer than there are points and skips the current one. With 4
        // points and current 1, the draws 0, 1, 2 become 0, 2, 3. It needs at least two points.
        int index = Rng.Range(0, _path.Count - 1);
        return index >= inCurrentIdx ? index + 1 : index;
    }
}
