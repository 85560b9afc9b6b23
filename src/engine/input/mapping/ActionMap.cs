namespace Tamsel.Engine;

/// <summary>The kinds of devices that steer actions.</summary>
public enum ControllerKind { Keyboard = 0, Mouse = 1, Joystick = 2, Custom = 3 }

/// <summary>What one kind of device does for one category of actions. Switched off, it does nothing.</summary>
[Authored]
public sealed class ActionMap
{
    public ControllerKind Controller;

    /// <summary>Which custom controller, if it is one.</summary>
    public int Source;

    public int Category;
    public bool Enabled = true;
    public List<Binding> Bindings = [];

    /// <summary>The first binding of an action.</summary>
    public Binding? Find(int action)
    {
        foreach (var binding in Bindings)
        {
            if (binding.Action == action)
                return binding;
        }
        return null;
    }

    internal ActionMap Copy() => new()
    {
        Controller = Controller,
        Source = Source,
        Category = Category,
        Enabled = Enabled,
        Bindings = Bindings.ConvertAll(static binding => binding.Copy()),
    };
}

/// <summary>The authored maps that each player begins with, and the custom controllers they speak of.</summary>
public sealed class ActionSetup : Asset
{
    public List<ActionMap> Maps = [];
    public List<CustomControllerInfo> CustomControllers = [];
}

[Authored]
public sealed class CustomControllerInfo
{
    public int Source;
    public string Name = "";
    public string TypeId = "";
}
