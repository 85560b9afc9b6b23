namespace Tamsel.Engine;

/// <summary>All canvases, and the order in which they cover each other.</summary>
internal static class Canvases
{
    private static readonly List<Canvas> _all = [];
    private static readonly List<Canvas> _layers = [];

    internal static void Add(Canvas canvas) => _all.Add(canvas);
    internal static void Remove(Canvas canvas) => _all.Remove(canvas);

    internal static void Update()
    {
        // Loops by index, because layouts may switch canvases on and off.
        for (int i = 0; i < _all.Count; i++)
        {
            if (_all[i].IsOn && _all[i].IsOutermost)
                _all[i].FitToView();
        }
        Layout.Run();
        for (int i = 0; i < _all.Count; i++)
        {
            if (!_all[i].IsOn || !_all[i].IsOutermost)
                continue;
            _all[i].Sheet!.LeaveOuter();
            _all[i].Sheet!.Update();
        }
    }

    /// <summary>
    /// The canvases that are drawn separately, back to front: outermost ones, and nested ones with an order of their own.
    /// The list is only valid until the next call.
    /// </summary>
    internal static List<Canvas> Layers
    {
        get
        {
            _layers.Clear();
            foreach (var canvas in _all)
            {
                if (!canvas.IsOn || !canvas.OwnOrder && !canvas.IsOutermost)
                    continue;
                int at = _layers.Count;
                while (at > 0 && IsBehind(canvas, _layers[at - 1]))
                    at--;
                _layers.Insert(at, canvas);
            }
            return _layers;
        }
    }

    private static bool IsBehind(Canvas a, Canvas b)
    {
        bool aOnScreen = a.Kind == CanvasKind.Screen, bOnScreen = b.Kind == CanvasKind.Screen;
        if (aOnScreen != bOnScreen)
            return bOnScreen;
        if (a.Order != b.Order)
            return a.Order < b.Order;
        return a.Outermost.PlaneDistance > b.Outermost.PlaneDistance;
    }

    internal static void Clear()
    {
        _all.Clear();
        _layers.Clear();
    }
}
