using Kx.Debug;

/// <summary>
/// A tool for people who make clothing. It shows creatures of one class with all of their heads, horns, ears, wings, tails and legs, and all of
/// them wear the same clothing.
/// </summary>
public partial class UI_Window_AvatarAccessoryViewer : UI_Window
{
    [Authored] private UI_ListItem_AAVPreview _previewItemTemplateReference;
    [Authored] private Transform _content;
    [Authored] private ScrollView _scrollRect;

    /// <summary>Width and height of each creature's picture.</summary>
    [Authored] private float _itemSize = 200;

    [Authored] private KxTextLabel _classNameText;
    [Authored] private UI_ItemImage _classItemImage;
    [Authored] private UI_Panel_Dropdown _actionDropdown;

    private readonly List<UI_ListItem_AAVPreview> _previewItems = [];
    private ActorClassDefComponent? _actorClass;
    private ActorActionType[] _animations = [];
    private bool _isAnimating = true;

    [DebugButton("Dovrin Bunch", "QA", inPersistent: true, inCloseOnClick: true)]
    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_AvatarAccessoryViewer>();

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_AvatarAccessoryViewer>(CoreWindowManager.QueuePriority.Lowest);

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_AvatarAccessoryViewer>();

    public override void OnOpen()
    {
        base.OnOpen();
        _animations = [.. Enum.GetValues<ActorActionType>().Order()];
        _actionDropdown.SetItems(_animations.Select(static action => new DropdownItemInfo(action.ToString())));
    }

    /// <summary>Shows creatures of a class. They put on the clothing that is already chosen.</summary>
    public void Setup(ActorClassDefComponent inActorClass)
    {
        _actorClass = inActorClass;
        foreach (var old in _previewItems)
            old.SceneObject.Destroy();
        _previewItems.Clear();
        foreach (var look in LooksOf(inActorClass))
        {
            var tile = _previewItemTemplateReference.SceneObject.Copy(_content.SceneObject, active: true).Get<UI_ListItem_AAVPreview>()!;
            _previewItems.Add(tile);
            tile.Setup(look);
            tile.SetSize(_itemSize);
            tile.SetIsAnimating(_isAnimating);
        }
        foreach (var row in _clothingChoices.ToArray())
            OnClothingChosen(row.ClothingDef);
        _currentOffset = Vector3.Zero;
    }

    /// <summary>Makes as many looks as it takes, so that each body part of the class is in at least one of them.</summary>
    public static List<ActorInfo> LooksOf(ActorClassDefComponent actorClass)
    {
        if (actorClass.GetComponent<ActorInfoDefComponent>()?.serializedActorInfo is not { } first)
            return [];
        var parts = PartsOf(actorClass);
        var looks = new List<ActorInfo>();
        for (int i = 0; i < parts.Max(static list => list.Count); i++)
        {
            var look = first.Clone<ActorInfo>();
            foreach (var list in parts)
            {
                if (list.Count > 0)
                    look.SetBodyPart(list[i % list.Count]);
            }
            looks.Add(look);
        }
        return looks;
    }

    /// <summary>The body parts for each place of the body, sorted by name. The plain one, or the choice to have none, comes first.</summary>
    private static List<ActorBodyPartDefComponent>[] PartsOf(ActorClassDefComponent actorClass)
    {
        string[] places =
        [
            ActorBodyPartNodeDefDefines.HEAD, ActorBodyPartNodeDefDefines.HORNS, ActorBodyPartNodeDefDefines.EARS,
            ActorBodyPartNodeDefDefines.WINGS, ActorBodyPartNodeDefDefines.TAIL, ActorBodyPartNodeDefDefines.LEGS,
        ];
        var all = CraftableItemChartData.GetDefsWithComponent<ActorBodyPartDefComponent>()
            .Where(part => part.actorClassDef.DefID == actorClass.defID).ToList();
        return Array.ConvertAll(places, place =>
        {
            var here = all.FindAll(part => part.bodyPartNodeDefID == place);
            var parts = here.Where(static part => !IsBlank(part)).OrderBy(static part => part.defName, StringComparer.Ordinal).ToList();
            bool canBeMissing = place is ActorBodyPartNodeDefDefines.HORNS or ActorBodyPartNodeDefDefines.WINGS;
            foreach (var part in here)
            {
                if (canBeMissing ? IsBlank(part) : part.defName.EndsWith("00", StringComparison.Ordinal))
                    parts.Insert(0, part);
            }
            return parts;
        });
    }

    private static bool IsBlank(ActorBodyPartDefComponent part) => part.blank || part.defName.Contains("NoWing") || part.defName.Contains("NoHorn");

    [Callable] public void BtnClicked_ChooseClass() => UI_Window_ActorClassPicker.OpenWindow(OnClassChosen);

    public void OnClassChosen(ActorClassDefComponent inClass)
    {
        Setup(inClass);
        _classItemImage.Setup(inClass.def);
        _classNameText.Text = inClass.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
    }

    /// <summary>Shows the class that follows the current one, or the one before it.</summary>
    private void StepClass(int step)
    {
        var classes = UI_LazyItemList_ActorClassPicker.PlayableClasses.ToList();
        if (classes.Count == 0)
            return;
        int at = classes.FindIndex(found => found.defID == _actorClass?.defID);
        Setup(classes[at < 0 ? 0 : (at + step + classes.Count) % classes.Count]);
    }

    public void NextAvatar() => StepClass(1);
    public void PreviousAvatar() => StepClass(-1);

    [Callable]
    public void ToggleBtnClicked_Animate(bool inValue)
    {
        _isAnimating = inValue;
        _previewItems.ForEach(tile => tile.SetIsAnimating(inValue));
    }

    [Callable] public void DropdownItemSelected_Animation(int inIndex) => OnActionChosen(_animations[inIndex]);

    [Callable]
    public void BtnClicked_ReplayAnimation()
    {
        if (_animations.Length > 0)
            OnActionChosen(_animations[_actionDropdown.SelectedIndex]);
    }

    public void OnActionChosen(ActorActionType inAction)
    {
        if (_isAnimating)
            _previewItems.ForEach(tile => tile.SetAction(inAction));
    }
}
