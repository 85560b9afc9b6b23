/// <summary>Has a field of each kind, to test authoring tools with. The game does not use it.</summary>
[ChartComponent("Property Editor Test")]
public class PropertyEditorTestDefComponent : DefComponent
{
    [Authored]
    public class ClassEntry
    {
        [ChartDef("Item")] public string itemDefID = "";
        /// <summary>
        /// A new entry starts with a count of 1, not 0.
        /// </summary>
        [ChartInt] public int count = 1;
    }

    [Authored]
    public class ClassEntry2
    {
        [ChartDef("Item")] public string itemDefID = "";
        [ChartDef("Item")] public string item2DefID = "";
        [ChartInt] public int count = 1;
    }

    [Authored]
    public class ClassEntry3
    {
        /// <summary>
        /// Two references to the same chart, each with a label of its own, where ClassEntry2 leaves
        /// the labels out.
        /// </summary>
        [ChartDef("Item", Label = "Item Ref 1")] public string itemDefID = "";
        [ChartDef("Item", Label = "Item Ref 2")] public string item2DefID = "";
        /// <summary>
        /// A list inside an entry that is itself in a list, see classArrayTest3.
        /// </summary>
        [ChartList, ChartFloat] public List<float> floatArrayTest = [];
    }

    /// <summary>
    /// Wraps a ChartDefList in a class, so that lootLists can be a list of lists.
    /// </summary>
    [Authored]
    public class LootList
    {
        [ChartList, ChartDef("Loot")] public ChartDefList list = new();
    }

    [ChartDef("CraftableItem")] public string refTest = "";
    [ChartDate] public ChartDate chartDateTest = new();
    /// <summary>
    /// BuildFormat does not look inside generic types, so a change to ClassEntry would not show in
    /// the hash of a template with this component.
    /// </summary>
    [ChartList(true)] public List<ClassEntry> classArrayTest = [];
    [ChartList] public List<ClassEntry2> classArrayTest2 = [];
    [ChartList] public List<ClassEntry3> classArrayTest3 = [];
    [ChartList, ChartBundle] public List<ChartBundle> bundles = [];
    [ChartList] public List<LootList> lootLists = [];
    [ChartList, ChartDef("Def List")] public ChartDefList defList = new();
    [ChartList, ChartInt] public List<int> intTest = [];
    /// <summary>
    /// Keeps its references as plain strings, while defList above uses ChartDefList.
    /// </summary>
    [ChartList, ChartDef("Localization")] public List<string> refArrayTest = [];
    [ChartList, ChartDef("CraftableItem")] public List<string> refArrayTest2 = [];
    [ChartList, ChartColor] public List<Color> colorArrayTest = [];
    [ChartEnum] public ItemType enumTest;
    [ChartVector3] public Vector3 vector3Test;
    /// <summary>
    /// The attribute names the method by nameof, so a renamed method cannot leave an outdated name
    /// behind unnoticed.
    /// </summary>
    [ChartButton("ButtonTest", nameof(ButtonTestMethod))] public bool buttonTest;

    public void ButtonTestMethod(PropertyEditor.DefEntry entry) { }
}
