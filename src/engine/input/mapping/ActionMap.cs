namespace Tamsel.Engine;

/// <summary>The kinds of devices that can trigger actions.</summary>
public enum ControllerKind { Keyboard = 0, Mouse = 1, Joystick = 2, Custom = 3 }

/// <summary>The bindings of one kind of device for one category of actions. A disabled map triggers nothing.</summary>
[Authored]
public sealed class ActionMap
{
    public ControllerKind Controller;

    /// <summary>The number of the custom controller, if the map is for one.</summary>
    public int Source;

    public int Category;
    public bool Enabled = true;
    public List<Binding> Bindings = [];

    /// <summary>The first binding of an action; null if the map has none.</summary>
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
