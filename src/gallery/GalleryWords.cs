/// <summary>Changes the text of labels, to see how elements follow the size of their contents.</summary>
public sealed class GalleryWords : Behaviour
{
    [Authored] private List<Label> _labels = [];
    [Authored] private List<string> _texts = [];

    private int _current;

    [Callable]
    public void Next()
    {
        _current = (_current + 1) % _texts.Count;
        foreach (var label in _labels)
            label.Text = _texts[_current];
    }
}
