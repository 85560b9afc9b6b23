using Kx.Debug;

/// <summary>A tool for designers. Lists all characters; the chosen one opens in the customization window.</summary>
public class UI_Window_DesignerNPCSelector : UI_Window
{
    /// <summary>In seconds. If the customization window is still open after that, the designer goes on with the creature in it.</summary>
    private const float LongestClosing = 10;

    [DebugButton("EditNPC", "Designer", inPersistent: true)]
    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_DesignerNPCSelector>(static window =>
    {
        window.Setup();
        DebugConsoleWindow.instance.OrNull()?.HideButtonPressed();
    });

    public static void QueueWindow() =>
        CoreWindowManager.QueueWindow<UI_Window_DesignerNPCSelector>(CoreWindowManager.QueuePriority.Lowest, static window => window.Setup());

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_DesignerNPCSelector>();

    /// <summary>Does nothing: the list in the window fills itself.</summary>
    public void Setup() { }

    /// <summary>Closes this window and shows a character in the customization window.</summary>
    internal static void Edit(BaseDef character)
    {
        UI_NPCDefItem.Latest = character;
        CloseWindow();
        GCR.instance.OrNull()?.StartRoutine(OpenEditor(character));
    }

    private static IEnumerator OpenEditor(BaseDef character)
    {
        // An open window keeps the creature that it was opened with. It may stay open: then its changes can't be saved.
        UI_Window_CreatureCustomization.CloseWindow();
        for (double end = Clock.RealTime + LongestClosing; UI_Window_CreatureCustomization.Current.Exists();)
        {
            if (Clock.RealTime > end)
                yield break;
            yield return null;
        }
        CoreWindowManager.OpenWindow<UI_Window_CreatureCustomization>(window => window.SetupForDesigner(character));
    }
}

/// <summary>The characters by name.</summary>
public class UI_LazyItemList_NPCDef : UI_LazyItemList<BaseDef>
{
    [Authored] private UI_LazyListItem_NPCDef _itemTemplateReference;
    [Authored] private UI_LazyListItemDetailPanel_NPCDef? _detailPanelReference;

    private readonly List<BaseDef> _dataItems = [];

    public override void Setup()
    {
        ClearAllData();
        _dataItems.Clear();
        _dataItems.AddRange(ActorNPCChartData.GetDefIDs().Select(static id => ActorNPCChartData.GetDefWithDefID(id, true)).OfType<BaseDef>());
        base.Setup();
    }

    protected override string GetDataItemName(BaseDef inData) => inData.defName;
    protected override UI_LazyListItem<BaseDef> GetListItemPrefab() => _itemTemplateReference;
    protected override UI_LazyListItemDetailPanel<BaseDef>? GetDetailPanelReference() => _detailPanelReference;
    protected override List<BaseDef> GetDataItems() => _dataItems;

    [Callable] public void SetSearch(string inText) => CurrentSearchString = inText;
}

/// <summary>A character in the list. A click opens it in the customization window.</summary>
public class UI_LazyListItem_NPCDef : UI_LazyListItem<BaseDef>
{
    [Authored] private KxTextLabel _nameText;

    public override void Setup(Action<UI_LazyListItem<BaseDef>> inOnClicked, BaseDef inData, UI_LazyItemList<BaseDef> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        SceneObject.Name = inData.defName;
        _nameText.Text = inData.defName;
    }

    protected override void OnClicked()
    {
        var character = Data;
        base.OnClicked();
        if (character is not null)
            UI_Window_DesignerNPCSelector.Edit(character);
    }
}

/// <summary>Keeps track of the selected character. Shows nothing.</summary>
public class UI_LazyListItemDetailPanel_NPCDef : UI_LazyListItemDetailPanel<BaseDef>;
