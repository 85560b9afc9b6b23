/*
 * Writes authored sample texts into the window when it is created, finding the elements by name,
 * and adds one row for each cost.
 */
using Tamsel.Engine;

/// <summary>Fills the details of a shop's window, which in the game is done by the shop's own code.</summary>
public sealed class GalleryShop : Behaviour
{
    [Authored] private SceneObject _costRow;
    [Authored] private string _thing = "";
    [Authored] private string _greeting = "";
    [Authored] private List<string> _costs = [];
    [Authored] private List<string> _amounts = [];

    protected override void OnCreate()
    {
        SceneObject.FindBelow("Details")!.Get<AlphaGroup>()!.Alpha = 1;
        Write(SceneObject, "What", _thing);
        Write(SceneObject, "Greeting", _greeting);
        SceneObject.FindBelow("Bubble")!.Get<AlphaGroup>()!.Alpha = 1;
        // The costs decide how many rows there are, so each needs an amount at the same position.
        // Further amounts are ignored.
        for (int i = 0; i < _costs.Count; i++)
        {
            var row = _costRow.Copy(SceneObject.FindBelow("Costs"));
            Write(row, "Name", _costs[i]);
            Write(row, "Amount", _amounts[i]);
        }
    }

    /// <summary>
    /// The element must exist and have a label, otherwise this throws.
    /// </summary>
    private static void Write(SceneObject below, string name, string text) => below.FindBelow(name)!.Get<Label>()!.Text = text;
}
