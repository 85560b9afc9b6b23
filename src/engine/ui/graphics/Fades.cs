/*
 * Graphic.ShadeTo puts a graphic on the shared list, and Step advances its tint until the fade has
 * ended or the graphic is dead.
 */
namespace Tamsel.Engine;

/// <summary>Updates the graphics whose tint is changing.</summary>
internal static class Fades
{
    private static readonly List<Graphic> _running = [];

    internal static void Run(Graphic graphic)
    {
        // A fade restarted midway is still listed, and a second entry would step it twice.
        if (!_running.Contains(graphic))
            _running.Add(graphic);
    }

    internal static void Stop(Graphic graphic) => _running.Remove(graphic);

    internal static void Step()
    {
        // Runs backwards so that a removal doesn't skip an entry.
        for (int i = _running.Count - 1; i >= 0; i--)
        {
            if (_running[i].IsDead || !_running[i].StepFade())
                _running.RemoveAt(i);
        }
    }

    internal static void Clear() => _running.Clear();
}
