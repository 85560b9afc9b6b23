/// <summary>An entry of the gallery's list.</summary>
public sealed record GalleryThing(int Number, string Name, string ColorName, Color Color);

/// <summary>An example of a long list, with a thousand entries to search, filter and open.</summary>
public sealed class GalleryList : UI_LazyItemList<GalleryThing>
{
    private static readonly string[] _names = ["Maple", "Fern", "Pebble", "Clover", "Juniper", "Bramble", "Hazel", "Wren", "Acorn"];
    /// <summary>
    /// Each name here also becomes a filter "Colour/" plus the name, so entries and filters stay in
    /// step when a colour is added.
    /// </summary>
    private static readonly (string Name, Color Color)[] _colors =
    [
        ("Coral", new Color(1, 0.48f, 0.35f)),
        ("Leaf", new Color(0.36f, 0.75f, 0.54f)),
        ("Sky", new Color(0.56f, 0.83f, 1)),
        ("Sun", new Color(1, 0.78f, 0.34f)),
    ];

    [Authored] private GalleryListItem _itemTemplate;
    [Authored] private GalleryDetails _details;
    [Authored] private int _count = 1000;

    private readonly List<GalleryThing> _creatures = [];

    /// <summary>
    /// These strings must match those from GetDataItemFilters exactly, or a filter finds no
    /// entries.
    /// </summary>
    public override List<string> SupportedFilters { get; } =
        ["Favourites", .. _colors.Select(color => $"Colour/{color.Name}"), "Name/Short", "Name/Long"];

    public override void Setup()
    {
        // Starts at the current size, so a second call adds only what is missing and makes no
        // duplicates. It runs before the base's Setup, so that the entries exist by then.
        for (int i = _creatures.Count; i < _count; i++)
        {
            // Multiplying by 7 walks the four colours backwards: 0, 3, 2, 1, so Coral, Sun, Sky,
            // Leaf. With nine names, a pair of name and colour comes back after 36 entries.
            var (name, color) = _colors[i * 7 % _colors.Length];
            _creatures.Add(new GalleryThing(i + 1, _names[i % _names.Length], name, color));
        }
        base.Setup();
    }

    /// <summary>
    /// Nothing to collect, because the initializer of SupportedFilters already holds the full list.
    /// </summary>
    protected override void SetupSupportedFilters() { }
    /// <summary>
    /// Hands out the list itself, not a copy, so a caller that reorders it also reorders this
    /// field.
    /// </summary>
    protected override List<GalleryThing> GetDataItems() => _creatures;
    protected override UI_LazyListItem<GalleryThing> GetListItemPrefab() => _itemTemplate;
    protected override UI_LazyListItemDetailPanel<GalleryThing> GetDetailPanelReference() => _details;
    protected override string GetDataItemName(GalleryThing inData) => $"{inData.Name} {inData.Number}";
    /// <summary>
    /// The entries have no date, so the number serves as the age that sorting goes by.
    /// </summary>
    protected override long GetDataItemAge(GalleryThing inData) => inData.Number;

    /// <summary>
    /// Entry 10 is a Maple in Sun and gets "Colour/Sun", "Name/Short" and "Favourites". Five
    /// letters still count as short, so Pebble with six is long.
    /// </summary>
    protected override List<string> GetDataItemFilters(GalleryThing inData) =>
        [$"Colour/{inData.ColorName}", inData.Name.Length > 5 ? "Name/Long" : "Name/Short", .. inData.Number % 10 == 0 ? new[] { "Favourites" } : []];

    protected override void SortData() => SortOldToNew();

    [Callable]
    public void SetSearch(string text) => CurrentSearchString = text;
}

/// <summary>A cell of the <see cref="GalleryList"/>.</summary>
public sealed class GalleryListItem : UI_LazyListItem<GalleryThing>
{
    [Authored] private Graphic _face;
    [Authored] private KxTextLabel _name;

    public override void Setup(Action<UI_LazyListItem<GalleryThing>> inOnClicked, GalleryThing inData, UI_LazyItemList<GalleryThing> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        _face.Color = inData.Color;
        // Keep this the same as GetDataItemName, so that a cell shows the name under which the
        // list knows its entry.
        _name.Text = $"{inData.Name} {inData.Number}";
    }
}

/// <summary>The details of the selected entry. They open below its row.</summary>
public sealed class GalleryDetails : UI_LazyListItemDetailPanel<GalleryThing>
{
    [Authored] private KxTextLabel _text;

    public override void Setup(GalleryThing? inData)
    {
        base.Setup(inData);
        // Without an entry, the label keeps its previous text.
        if (inData is { } creature)
        {
            string color = creature.ColorName.ToLowerInvariant();
            _text.Text = $"{creature.Name} is number {creature.Number} of the gallery and likes everything that is as {color} as it is.";
        }
    }
}
