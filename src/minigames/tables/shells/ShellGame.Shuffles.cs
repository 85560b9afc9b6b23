namespace World_Challenge.Parlor_Game.Shell_Game;

// Moves the shells: from the deck and back, from place to place, and through the table.
public partial class ShellGame
{
    private static int TakeAny(List<int> from)
    {
        int at = Rng.Range(0, from.Count), taken = from[at];
        from.RemoveAt(at);
        return taken;
    }

    /// <summary>One shuffle. Shells that have sunk come back in the last one at the latest.</summary>
    /// <param name="left">The number of shuffles until the end, with this one.</param>
    private IEnumerator Shuffle(int left)
    {
        bool portal = left == 1 && _numShellsInPortal > 0 || !_standardShuffleNext && Rng.Range(0, 2) == 0;
        // Shells that sink now need two more shuffles to rise again.
        portal &= left > 2 || _numShellsInPortal > 0;
        _shuffleType = portal ? EShuffleType.PORTAL : EShuffleType.STANDARD;
        _standardShuffleNext = portal;
        if (_shuffleType == EShuffleType.STANDARD)
        {
            yield return StandardShuffle();
            yield break;
        }
        _portal.Play(SceneObject);
        PortalShuffle(_numShellsInPortal > 2 || left < 3, left == 1);
        yield return Wait.Seconds(portalShuffleSpeed);
    }

    /// <summary>Lets shells sink into the table or rise from it. All keep their places.</summary>
    /// <param name="inPortalsUpOnly">No shell sinks.</param>
    /// <param name="inPortalsAllUp">All shells rise.</param>
    public void PortalShuffle(bool inPortalsUpOnly, bool inPortalsAllUp)
    {
        var candidates = Enumerable.Range(0, Shells).Reverse().Where(i => !inPortalsUpOnly && !inPortalsAllUp || _shells[i].isInPortal).ToList();
        int count = inPortalsAllUp ? candidates.Count
            : inPortalsUpOnly ? candidates.Count < 3 ? Math.Min(1, candidates.Count) : Rng.Range(1, candidates.Count)
            : Rng.Range(1, 4);
        for (; count > 0; count--)
        {
            var picked = _shells[TakeAny(candidates)];
            _numShellsInPortal += picked.isInPortal ? -1 : 1;
            picked.StartRoutine(picked.ActivatePortal(!picked.isInPortal));
        }
    }

    /// <summary>Gives each shell another place.</summary>
    /// <param name="places">The place of each shell now.</param>
    /// <returns>The new places.</returns>
    public static int[] Derange(IReadOnlyList<int> places)
    {
        var next = new int[places.Count];
        while (true)
        {
            var free = Enumerable.Range(0, places.Count).ToList();
            int i = places.Count - 1;
            for (; i >= 0; i--)
            {
                var choices = free.Where(place => place != places[i]).ToList();
                if (choices.Count == 0)
                    break;
                next[i] = TakeAny(choices);
                free.Remove(next[i]);
            }
            if (i < 0)
                return next;
        }
    }

    private IEnumerator StandardShuffle()
    {
        _slide.Play(SceneObject);
        int[] next = Derange([.. _shells.Select(static one => one.shuffleIndex)]);
        var ways = new (Vector3 Start, Vector3 End)[Shells];
        for (int i = 0; i < Shells; i++)
        {
            var one = _shells[i];
            var sunk = new Vector3(0, one.isInPortal ? portalDepth : 0, 0);
            ways[i] = (_shellLocations[one.shuffleIndex] - sunk, _shellLocations[next[i]] - sunk);
            (one.right, one.spotsMoved) = (one.shuffleIndex < next[i], Math.Abs(one.shuffleIndex - next[i]));
            one.potentialShuffleIndex = one.shuffleIndex = next[i];
        }
        bool rightGoHigh = Rng.Range(0, 2) == 0;
        yield return CountDown(standardShuffleSpeed, left =>
        {
            for (int i = 0; i < Shells; i++)
            {
                float swing = _shells[i].spotsMoved * zShuffleOffset * (_shells[i].right == rightGoHigh ? 1 : -1);
                _shells[i].Transform.LocalPosition = ShufflePlace(left, standardShuffleSpeed, ways[i].Start, ways[i].End, swing);
            }
        });
        for (int i = 0; i < Shells; i++)
            _shells[i].Transform.LocalPosition = ways[i].End with { Z = 0 };
    }

    /// <summary>Where a shell is on its way to another place.</summary>
    /// <param name="left">The seconds until it arrives.</param>
    /// <param name="seconds">The seconds of the whole way.</param>
    /// <param name="swing">How far it moves aside on the way, so that shells don't run into each other.</param>
    public static Vector3 ShufflePlace(float left, float seconds, Vector3 start, Vector3 end, float swing)
    {
        float half = seconds / 2;
        float pace = left >= half ? 1 - MathF.Cos(left * MathF.PI / 2) : MathF.Sin(left / half * MathF.PI / 2);
        float aside = left >= half ? Maths.Lerp(swing, 0, (pace - half) / half) : Maths.Lerp(0, swing, pace / half);
        return Maths.Lerp(end, start, left / seconds) with { Z = aside };
    }

    private IEnumerator Intro_StandardDealShell(int inIndex)
    {
        _deal.Play(SceneObject);
        var one = _shells[inIndex];
        var (from, to) = (one.Transform.LocalPosition, _shellLocations[inIndex]);
        one.SceneObject.SetActive(true);
        if (inIndex == 0)
            shell.SceneObject.SetActive(false);
        yield return Fly(one.Transform, from, to, risesFor: 0.25f);
        one.Transform.LocalPosition = to;
    }

    /// <summary>Moves a shell through the air.</summary>
    /// <param name="risesFor">The share of the time in which it rises. Then it sinks.</param>
    private IEnumerator Fly(Transform place, Vector3 from, Vector3 to, float risesFor) => CountDown(dealSpeed, left =>
    {
        float done = 1 - left / dealSpeed;
        float height = done < risesFor ? done / risesFor : (1 - done) / (1 - risesFor);
        place.LocalPosition = Maths.Lerp(from, to, done) with { Y = MathF.Max(from.Y, to.Y) + shellShowHeight * height };
    });

    private IEnumerator Intro_PortalDealShell(int inIndex)
    {
        _portal.Play(SceneObject);
        var one = _shells[inIndex];
        one.Transform.LocalPosition = _shellLocations[inIndex];
        one.Transform.LocalAngles = _shellHideRotate;
        one.HoldDiscs(below: false);
        one.Transform.LocalPosition -= new Vector3(0, portalDepth, 0);
        one.HoldDiscs(below: true);
        one.SceneObject.SetActive(true);
        yield return one.StartRoutine(one.ActivatePortal(false));
    }

    private IEnumerator Results_StandardReturnShell(int inIndex)
    {
        _deal.Play(SceneObject);
        var place = _shells[inIndex].Transform;
        yield return Fly(place, place.LocalPosition, shellStart.LocalPosition, risesFor: 0.75f);
        place.LocalPosition = shellStart.LocalPosition;
        if (inIndex == Shells - 1)
            shell.SceneObject.SetActive(true);
        place.SceneObject.SetActive(false);
    }

    private IEnumerator Results_PortalReturnShell(int inIndex)
    {
        var one = _shells[inIndex];
        yield return one.StartRoutine(one.ActivatePortal(true));
        one.isInPortal = false;
        one.SceneObject.SetActive(false);
        one.HoldDiscs(below: false);
        one.Transform.LocalPosition = _shellLocations[inIndex];
        one.HoldDiscs(below: true);
    }
}
