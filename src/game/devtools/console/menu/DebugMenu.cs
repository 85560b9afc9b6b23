/*
 * Keeps the tabs of the developer menu and the instructions that each of them is built from. Add
 * and RemoveElement don't touch elements: they change the instruction lists and set invalidated.
 * OnUpdate then builds the open tab once, however many calls came before, and runs the followers.
 * Switch empties the old tab, so a tab's elements are made again from its instructions on return.
 * tabPanels, tabButtons and tabInstructionMap share one index and must grow together.
 */
namespace Kx.Debug;

/// <summary>
/// A menu for developers that code builds with a few calls. Texts, fields and switches follow their getters in every frame.
/// </summary>
public partial class DebugMenu : BehaviourBase
{
    private const float FadeOutSeconds = 0.01f, PauseSeconds = 0.1f, FadeInSeconds = 0.1f;

    private static DebugMenu? debugMenu;

    [Authored] private AlphaGroup tabsHolder;
    [Authored] private Rect tabBar;
    [Authored] private SceneObject _tabButtonTemplate;
    [Authored] private SceneObject _panelTemplate;
    [Authored] private Color _tabColor;
    [Authored] private Color _tabPressedColor;

    private readonly List<SceneObject> tabButtons = [], tabPanels = [];
    private readonly List<List<DMInstruction>> tabInstructionMap = [];

    /// <summary>The ids of the containers that are open while instructions are added.</summary>
    private readonly List<string> parentIDs = [];

    private int tabIndex, idCount = 1;
    private bool invalidated, initialized;

    /// <summary>The menu of the developer console. Null and an error if there is no console.</summary>
    public static DebugMenu? Instance
    {
        get
        {
            if (!debugMenu.Exists())
            {
                debugMenu = Objects.First<DebugMenu>();
                if (!debugMenu.Exists())
                    Dbg.LogError("There is no debug menu. The game must be started with the developer console.");
                else if (!debugMenu.initialized)
                    debugMenu.Init();
            }
            return debugMenu.OrNull();
        }
    }

    private List<DMInstruction> instructions => tabInstructionMap[tabIndex];

    public void Init()
    {
        // Set first, because the page calls below come back through Instance, which would
        // otherwise run Init again if it hadn't stored the menu yet.
        initialized = true;
        // Switch ignores an index without a panel, and AddMachine writes into the list of the open
        // tab, so the order is tab, switch, page.
        CreateTabPanel("Default");
        Switch(0);
        DebugMenuPages.AddMachine();
    }

    private void CreateTabPanel(string name)
    {
        var panel = _panelTemplate.Copy(tabsHolder.SceneObject, active: false);
        var button = _tabButtonTemplate.Copy(tabBar.SceneObject, active: true);
        button.FindBelow("Text")!.Get<Label>()!.Text = name;
        // Read before the panel is added, so it is the index that the new tab gets.
        int index = tabPanels.Count;
        button.Get<Button>()!.onClick.Add(() => ChangeTab(index));
        tabInstructionMap.Add([]);
        tabPanels.Add(panel);
        tabButtons.Add(button);
    }

    private void Switch(int tab)
    {
        if (tab < 0 || tab >= tabPanels.Count)
            return;
        tabPanels[tabIndex].SetActive(false);
        // Must come before tabIndex changes, because Clear works on the panel at tabIndex.
        Clear();
        tabIndex = tab;
        for (int i = 0; i < tabButtons.Count; i++)
            tabButtons[i].Get<Graphic>()!.Color = i == tab ? _tabPressedColor : _tabColor;
        tabPanels[tab].SetActive(true);
        invalidated = true;
    }

    private IEnumerator FancyTabSwitch(int tab)
    {
        Switch(tab);
        tabsHolder.TweenAlpha(0, FadeOutSeconds).On(TweenTime.Unscaled);
        yield return Wait.RealSeconds(PauseSeconds);
        tabsHolder.TweenAlpha(1, FadeInSeconds).On(TweenTime.Unscaled);
    }

    private void Add(DMInstruction instruction)
    {
        // Taken before the list is shortened, so an end carries the id of the container it closes.
        // RemoveElement finds the end by that id.
        instruction.parentId = parentIDs.Count > 0 ? parentIDs[^1] : null;
        if (instruction.isParentEnd)
        {
            if (parentIDs.Count == 0)
            {
                Dbg.LogError("The debug menu was told to end a container that had not begun.");
                return;
            }
            parentIDs.RemoveAt(parentIDs.Count - 1);
        }
        else if (instruction.isParent)
        {
            instruction.id ??= $"id{idCount++}";
            parentIDs.Add(instruction.id);
        }
        instructions.Add(instruction);
        invalidated = true;
    }

    /// <summary>Removes an element, or a container with all that is in it.</summary>
    private void RemoveElement(string id)
    {
        foreach (var list in tabInstructionMap)
        {
            int at = list.FindIndex(instruction => instruction.id == id);
            if (at < 0)
                continue;
            // For a section "a" at 3 with two elements, the end with the parentId "a" is at 6, so
            // 6 - 3 + 1 = 4 instructions go. For a plain element, end equals at and one goes.
            int end = list[at].isParent ? list.FindIndex(at, instruction => instruction.isParentEnd && instruction.parentId == id) : at;
            list.RemoveRange(at, Math.Max(end, at) - at + 1);
            invalidated = true;
            return;
        }
    }

    protected override void OnUpdate()
    {
        if (!initialized || DebugConsoleWindow.instance.OrNull() is { IsInPopupMode: true })
            return;
        if (invalidated)
            Construct();
        invalidated = false;
        // A follower must not switch tabs: Switch clears this list, and the enumeration would
        // throw.
        foreach (var follow in _followers)
            follow();
    }
}
