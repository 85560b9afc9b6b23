/*
 * Copies the template row as often as the count says, and gives each copy a number and, in turn, a
 * name and a colour.
 */
using Tamsel.Engine;

/// <summary>Fills a list with copies of its first row, to see how it scrolls.</summary>
public sealed class GalleryRows : Behaviour
{
    [Authored] private SceneObject _row;
    [Authored] private int _count = 200;
    [Authored] private List<string> _names = [];
    [Authored] private List<Color> _colors = [];

    protected override void OnCreate()
    {
        for (int i = 0; i < _count; i++)
        {
            // Stays inactive until it is filled, so the template's own texts don't show.
            var row = _row.Copy(_row.Parent, active: false);
            row.Name = $"Row {i + 1}";
            // With three names, row 4 gets the first again. The list needs at least one.
            row.FindBelow("Name")!.Get<Label>()!.Text = _names[i % _names.Count];
            row.FindBelow("Number")!.Get<Label>()!.Text = $"No. {i + 1:N0}";
            row.FindBelow("Face")!.Get<Graphic>()!.Color = _colors[i % _colors.Count];
            row.SetActive(true);
        }
    }
}
