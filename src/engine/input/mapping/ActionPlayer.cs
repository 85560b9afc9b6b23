using System.Numerics;

namespace Tamsel.Engine;

/// <summary>The actions of one player, with the player's own copies of the maps.</summary>
public sealed class ActionPlayer
{
    private const float DoublePressSeconds = 0.3f;
    private const float AxisPressThreshold = 0.5f;

    private readonly List<ActionMap> _maps = [];
    private readonly List<Gamepad> _gamepads = [];
    private readonly List<CustomController> _customControllers = [];
    private readonly List<ActionState> _actions = [];

    internal ActionPlayer(int id) => Id = id;

    public int Id { get; }

    /// <summary>All maps of this player. They may be changed: switched on and off, or bound to other keys.</summary>
    public IReadOnlyList<ActionMap> Maps => _maps;

    /// <summary>The gamepads that this player uses.</summary>
    public IReadOnlyList<Gamepad> Gamepads => _gamepads;

    /// <summary>Raised for each action pressed in this frame, after the values of all actions are up to date.</summary>
    public event Action<int>? ActionPressed;

    public bool IsHeld(int action) => Find(action)?.Held == true;
    public bool WasPressed(int action) => Find(action)?.Pressed == true;
    public bool WasReleased(int action) => Find(action)?.Released == true;

    /// <summary>True if the action was pressed in this frame and shortly before.</summary>
    public bool WasDoublePressed(int action) => Find(action)?.DoublePressed == true;

    /// <summary>The action's value. Keys and sticks together give -1 to 1; mouse movement is added to that.</summary>
    public float Axis(int action) => Find(action)?.Axis ?? 0;

    public Vector2 Axes(int x, int y) => new(Axis(x), Axis(y));

    /// <summary>Switches all maps of a category on or off, or only those for one kind of device.</summary>
    public void EnableMaps(int category, bool enabled, ControllerKind? controller = null)
    {
        foreach (var map in _maps)
        {
            if (map.Category == category && (controller is null || map.Controller == controller))
                map.Enabled = enabled;
        }
    }

    public CustomController? CustomController(int source)
    {
        foreach (var controller in _customControllers)
        {
            if (controller.Source == source)
                return controller;
        }
        return null;
    }

    internal void Use(ActionSetup setup)
    {
        _maps.Clear();
        _maps.AddRange(setup.Maps.Select(static map => map.Copy()));
        _customControllers.Clear();
        _customControllers.AddRange(setup.CustomControllers.Select(static info => new CustomController(info)));
        _actions.Clear();
    }

    internal void Take(IEnumerable<Gamepad> gamepads) => _gamepads.AddRange(gamepads);
    internal void Drop(int gamepad) => _gamepads.RemoveAll(pad => pad.Id == gamepad);

    internal void BeginFrame()
    {
        foreach (var controller in _customControllers)
            controller.BeginFrame();
    }

    internal void Update()
    {
        foreach (var action in _actions)
            action.Begin();
        foreach (var map in _maps)
        {
            if (!map.Enabled)
                continue;
            foreach (var binding in map.Bindings)
            {
                if (binding.Enabled)
                    Read(map, binding);
            }
        }
        foreach (var action in _actions)
            action.End();
    }

    internal void RaisePressed()
    {
        // A listener may call Use, which clears this list.
        for (int i = 0; i < _actions.Count; i++)
        {
            if (!_actions[i].Pressed)
                continue;
            foreach (var listener in Delegate.EnumerateInvocationList(ActionPressed))
            {
                try
                {
                    listener(_actions[i].Id);
                }
                catch (Exception exception)
                {
                    Log.Exception(exception);
                }
                if (i >= _actions.Count)
                    return;
            }
        }
    }

    private void Read(ActionMap map, Binding binding)
    {
        var action = Find(binding.Action);
        if (action is null)
            _actions.Add(action = new ActionState(binding.Action));
        switch (map.Controller)
        {
            case ControllerKind.Keyboard:
                AddButton(action, binding, Keyboard.IsHeld(binding.Key), Keyboard.WasPressed(binding.Key));
                break;
            case ControllerKind.Mouse when binding.IsAxis:
                float movement = binding.Mouse switch
                {
                    MouseInput.MoveX => Mouse.Axes.X,
                    MouseInput.MoveY => Mouse.Axes.Y,
                    _ => Mouse.WheelAxis,
                };
                action.Movement += binding.Negative ? -movement : movement;
                break;
            case ControllerKind.Mouse:
                var button = (MouseButton)(binding.Mouse - MouseInput.Left);
                AddButton(action, binding, Mouse.IsHeld(button), Mouse.WasPressed(button));
                break;
            case ControllerKind.Joystick:
                foreach (var pad in _gamepads)
                    Read(action, binding, pad);
                break;
            case ControllerKind.Custom:
                if (CustomController(map.Source) is { } custom)
                    AddAxis(action, binding, custom.Value(binding.Element), custom.ValueBefore(binding.Element), ref action.Movement);
                break;
        }
    }

    private static void Read(ActionState action, Binding binding, Gamepad pad)
    {
        if (binding.IsAxis)
        {
            var axis = (PadAxis)(binding.Pad - PadInput.LeftX);
            AddAxis(action, binding, pad.Axis(axis), pad.AxisBefore(axis), ref action.Tilt);
            return;
        }
        var button = (PadButton)(binding.Pad - PadInput.South);
        AddButton(action, binding, pad.IsHeld(button), pad.WasPressed(button));
    }

    private static void AddButton(ActionState action, Binding binding, bool held, bool pressed)
    {
        if (held)
            action.Tilt += binding.Negative ? -1 : 1;
        if (binding.Negative)
            return;
        action.Held |= held;
        action.FreshPress |= pressed;
    }

    private static void AddAxis(ActionState action, Binding binding, float value, float before, ref float sum)
    {
        sum += binding.Negative ? -value : value;
        if (binding.Negative || value <= AxisPressThreshold)
            return;
        action.Held = true;
        action.FreshPress |= before <= AxisPressThreshold;
    }

    private ActionState? Find(int id)
    {
        foreach (var action in _actions)
        {
            if (action.Id == id)
                return action;
        }
        return null;
    }

    private sealed class ActionState(int id)
    {
        private bool _heldBefore;
        private double _lastPress = double.NegativeInfinity;

        internal readonly int Id = id;
        internal float Tilt, Movement, Axis;
        internal bool Held, Pressed, Released, DoublePressed;

        /// <summary>
        /// A key or button of this action was pressed in this frame. One that was already held when its map was switched on
        /// moves the axis but doesn't count as a press.
        /// </summary>
        internal bool FreshPress;

        internal void Begin()
        {
            _heldBefore = Held;
            Held = Pressed = Released = DoublePressed = FreshPress = false;
            Tilt = Movement = 0;
        }

        internal void End()
        {
            Axis = Math.Clamp(Tilt, -1, 1) + Movement;
            Pressed = FreshPress && !_heldBefore;
            Released = !Held && (_heldBefore || Pressed);
            if (!Pressed)
                return;
            DoublePressed = Clock.UnscaledTime - _lastPress <= DoublePressSeconds;
            // After a double press, the next press starts anew: three presses are not two double presses.
            _lastPress = DoublePressed ? double.NegativeInfinity : Clock.UnscaledTime;
        }
    }
}
