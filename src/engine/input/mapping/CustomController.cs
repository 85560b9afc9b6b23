namespace Tamsel.Engine;

/// <summary>
/// A controller that code operates, such as buttons on a touch screen. Values last for one frame:
/// set them again in each <see cref="ActionInput.ReadingSources"/>.
/// </summary>
public sealed class CustomController
{
    private float[] _now = new float[32];
    private float[] _before = new float[32];

    internal CustomController(CustomControllerInfo info) => (Source, Name, TypeId) = (info.Source, info.Name, info.TypeId);

    public int Source { get; }
    public string Name { get; }
    public string TypeId { get; }

    public void SetAxis(int element, float value)
    {
        if (element < 0)
            throw new ArgumentOutOfRangeException(nameof(element), $"The controller \"{Name}\" has no element {element}.");
        if (element >= _now.Length)
        {
            Array.Resize(ref _now, element + 1);
            Array.Resize(ref _before, element + 1);
        }
        _now[element] = value;
    }

    public void SetButton(int element, bool held) => SetAxis(element, held ? 1 : 0);

    internal float Value(int element) => (uint)element < (uint)_now.Length ? _now[element] : 0;
    internal float ValueBefore(int element) => (uint)element < (uint)_before.Length ? _before[element] : 0;

    internal void BeginFrame()
    {
        (_now, _before) = (_before, _now);
        Array.Clear(_now);
    }
}
