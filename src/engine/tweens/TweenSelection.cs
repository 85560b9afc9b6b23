/*
 * Filters the shared tween list by id or target and passes a call on to each match. A selection
 * copies no tweens: it holds the list and the search terms, and its enumerator tests each tween
 * only when the loop reaches it. A selection kept for later therefore finds whatever matches then.
 */
namespace Tamsel.Engine;

/// <summary>The tweens with one id or target. A call on all of them may end some or create others.</summary>
public readonly struct TweenSelection
{
    private readonly List<Tween> _all;
    private readonly object _wanted;
    private readonly bool _byTarget;
    private readonly SceneObject? _root;

    internal TweenSelection(List<Tween> all, object wanted, bool byTarget, SceneObject? root = null) =>
        (_all, _wanted, _byTarget, _root) = (all, wanted, byTarget, root);

    /// <summary>Only those that change an object or something below it. Copies of a template have tweens with the same ids.</summary>
    public TweenSelection In(SceneObject root) => new(_all, _wanted, _byTarget, root);

    public Enumerator GetEnumerator() => new(this);

    public void PlayForward()
    {
        foreach (var tween in this)
            tween.PlayForward();
    }

    public void PlayBackwards()
    {
        foreach (var tween in this)
            tween.PlayBackwards();
    }

    public void Pause()
    {
        foreach (var tween in this)
            tween.Pause();
    }

    public void Rewind()
    {
        foreach (var tween in this)
            tween.Rewind();
    }

    public void Complete()
    {
        foreach (var tween in this)
            tween.Complete();
    }

    private bool Matches(Tween tween) => (_byTarget ? Changes(tween, _wanted) : HasId(tween, _wanted)) && (_root is null || IsIn(tween, _root));

    /// <summary>
    /// A target that is neither a scene object nor a component gives null here, so its tween is
    /// left out once a root is set.
    /// </summary>
    private static bool IsIn(Tween tween, SceneObject root) =>
        (tween.Target as SceneObject ?? (tween.Target as Component)?.SceneObject)?.IsBelowOrSame(root) == true;

    /// <summary>
    /// Equals lets boxed values match: an id of 5 is found by another boxed 5. A tween without an
    /// id matches nothing.
    /// </summary>
    internal static bool HasId(Tween tween, object id) => tween.Id is { } own && (ReferenceEquals(own, id) || own.Equals(id));

    /// <summary>
    /// Works one way only: a scene object also finds its components' tweens, but a component
    /// doesn't find those of its scene object.
    /// </summary>
    internal static bool Changes(Tween tween, object target) =>
        ReferenceEquals(tween.Target, target) || target is SceneObject whole && tween.Target is Component part && part.SceneObject == whole;

    public struct Enumerator
    {
        private readonly TweenSelection _selection;
        /// <summary>
        /// With 3 tweens at the start, one that a callback adds at index 3 is not visited.
        /// </summary>
        private readonly int _end;
        private int _index;

        internal Enumerator(TweenSelection selection)
        {
            _selection = selection;
            _end = selection._all.Count;
            _index = -1;
        }

        public readonly Tween Current => _selection._all[_index];

        public bool MoveNext()
        {
            var all = _selection._all;
            // The second check is needed because a callback may shrink the list, as Tweens.Clear
            // does.
            while (++_index < _end && _index < all.Count)
            {
                var tween = all[_index];
                // Ended tweens stay listed until Tweens.EndFrame removes them, and a sequence
                // moves its own parts.
                if (tween is { IsActive: true, IsPart: false } && _selection.Matches(tween))
                    return true;
            }
            return false;
        }
    }
}
