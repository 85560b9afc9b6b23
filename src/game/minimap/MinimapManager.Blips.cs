/*
 * Gives each mark on the maps its widget and, where its data has an arrow, that arrow too. Add
 * sends a mark to InitBlip, directly or through the WorkQueue routine. InitBlip loads the data of
 * its type, lists the mark and calls SpawnWidget, which ends in PlaceWidget. Data, widget template
 * and the small map's window may arrive in different orders, so SpawnWidget does nothing while one
 * is missing, and SpawnWidgets later goes through the list again. PlaceWidget hangs widgets into
 * one group per priority, and SortGroups puts the groups in order.
 */
using System.Globalization;

// The marks on the maps and the groups that contain them.
public partial class MinimapManager
{
    /// <summary>The parent of all marks with the same priority.</summary>
    private sealed record BlipPriorityParent(int Priority, SceneObject Group);

    /// <summary>The definition of the bundle with the widget that contains a mark.</summary>
    [Authored, ChartDef("BundleID")] private string _blipTemplate = "";

    /// <summary>
    /// Marks whose request for data has been answered. The data may be null, and such a mark stays
    /// listed without a widget.
    /// </summary>
    private readonly List<MinimapBlip> _minimapBlips = [];
    private readonly List<MinimapBlip> _waitingBlips = [];

    /// <summary>The small map closes with each level, but its window stays. So the next level uses its groups again.</summary>
    private readonly List<BlipPriorityParent> _hudGroups = [];
    private readonly List<BlipPriorityParent> _expandedGroups = [];
    private UI_MinimapBlip? _widgetTemplate;
    private Routine? _queue;
    private bool _queueNeedsSorting, _groupsNeedSorting = true;

    public IReadOnlyList<MinimapBlip> minimapBlips => _minimapBlips;

    public void Add(MinimapBlip blip)
    {
        if (blip.blipType is EBlipType.None or EBlipType.SpawnPoint)
            return;
        if (blip.blipType != EBlipType.HarvestPoint)
        {
            InitBlip(blip);
            return;
        }
        // There can be hundreds of harvest points. So only one is added per frame, the nearest first.
        _waitingBlips.Add(blip);
        // The new mark may be nearer than those that already wait. The flag makes the queue sort
        // once after additions instead of in each frame.
        _queueNeedsSorting = true;
        if (_queue is null or { IsRunning: false })
            _queue = GCR.instance.OrFail().StartRoutine(WorkQueue());
    }

    /// <summary>
    /// A mark can be in either list, so both are searched. While its data loads it is in neither,
    /// and the check of IsOn in InitBlip has to stop it.
    /// </summary>
    public void Remove(MinimapBlip blip)
    {
        _minimapBlips.Remove(blip);
        _waitingBlips.Remove(blip);
    }

    private IEnumerator WorkQueue()
    {
        while (!Avatar_Local.instance.Exists())
            yield return null;
        // Read once for each run of the queue, so all sorting in this run measures from the same
        // place.
        var player = Avatar_Local.instance.Transform.Position;
        while (_waitingBlips.Count > 0)
        {
            // Marks may be destroyed while they wait. They have to go before the sorting reads
            // their positions, and the list may be empty afterwards, so it is counted again before
            // index 0 is read.
            _waitingBlips.RemoveAll(static blip => !blip.Exists());
            if (_waitingBlips.Count == 0)
                break;
            if (_queueNeedsSorting)
                _waitingBlips.Sort((one, other) => Away(one).CompareTo(Away(other)));
            _queueNeedsSorting = false;
            var next = _waitingBlips[0];
            _waitingBlips.RemoveAt(0);
            InitBlip(next);
            yield return null;
        }
        _queue = null;

        // Height is left out, as on the map. Squared distances give the same order without a
        // square root.
        float Away(MinimapBlip blip) => Vector2.DistanceSquared(new(blip.Transform.Position.X, blip.Transform.Position.Z), new(player.X, player.Z));
    }

    private void InitBlip(MinimapBlip blip) => GetMinimapBlipData(blip, data =>
    {
        // The callback may come after the mark was turned off. A mark that was added twice during
        // loading gets two callbacks, and the second one ends here.
        if (!blip.IsOn || _minimapBlips.Contains(blip))
            return;
        blip.minimapBlipData = data;
        _minimapBlips.Add(blip);
        SpawnWidget(blip);
    });

    /// <summary>Loads the look of a mark's type. The callback gets null if the type has none.</summary>
    public void GetMinimapBlipData(MinimapBlip blip, Action<MinimapBlipData?> callback)
    {
        if (BundleOf(blip.blipType) is { Length: > 0 } bundle)
            SceneObject.LoadBundledAsset<MinimapBlipData>(bundle, callback);
        else
            callback(null);
    }

    private void SpawnWidgets()
    {
        // The template is kept after the first load. Later calls go straight to SpawnAll.
        if (!_widgetTemplate.Exists())
        {
            if (BundleIDChartData.GetDefComponentWithDefID<BundleIDDefComponent>(_blipTemplate) is not { BundleID.Length: > 0 } bundle)
                return;
            SceneObject.LoadBundledAsset<SceneObject>(bundle.BundleID, loaded =>
            {
                if (Core.IsResetting || !loaded.Exists())
                    return;
                _widgetTemplate = loaded.Get<UI_MinimapBlip>();
                SpawnAll();
            });
            return;
        }
        SpawnAll();

        void SpawnAll()
        {
            // SpawnWidget creates only what a mark lacks, so marks that already have a widget are
            // merely placed again.
            foreach (var blip in _minimapBlips)
                SpawnWidget(blip);
        }
    }

    private void SpawnWidget(MinimapBlip blip)
    {
        // The small map's window is needed even while the large map is open, because the arrow is
        // copied from it and into it.
        if (!_widgetTemplate.Exists() || !blip.minimapBlipData.Exists()
            || CoreWindowManager.GetWindow<UI_Window_Minimap>().OrNull() is not { } small)
            return;
        if (!blip.uiMinimapBlip.Exists())
        {
            blip.uiMinimapBlip = _widgetTemplate.SceneObject.Copy().Get<UI_MinimapBlip>()!;
            blip.uiMinimapBlip.Setup(blip);
        }
        // Only marks whose data has a blipIndicator get an arrow, and FindGoal passes over marks
        // without one.
        if (!blip.uiMinimapIndicator.Exists() && blip.minimapBlipData.blipIndicator.Exists())
        {
            blip.uiMinimapIndicator = small.indicatorReference.SceneObject.Copy(small.IndicatorContainer.SceneObject).Get<UI_MinimapIndicator>()!;
            blip.uiMinimapIndicator.SetBlipData(blip.minimapBlipData);
        }
        PlaceWidget(blip);
    }

    private void PlaceWidgets()
    {
        foreach (var blip in _minimapBlips)
            PlaceWidget(blip);
    }

    /// <summary>Moves the widget of a mark into its group on the open map.</summary>
    private void PlaceWidget(MinimapBlip blip)
    {
        // The large map has one container for all marks. The small one keeps areas apart from the
        // other marks. Without an open window the result is null and the widget stays where it is.
        var container = IsExpanded
            ? UI_Window_ExpandedMinimap.instance.OrNull()?.ElementContainer
            : CoreWindowManager.GetWindow<UI_Window_Minimap>().OrNull() is not { } small ? null
            : blip.blipType == EBlipType.Area ? small.AreaContainer : small.ElementContainerMasked;
        if (!container.Exists() || !blip.uiMinimapBlip.Exists() || blip.minimapBlipData.OrNull() is not { blipPriority: var priority })
            return;
        var groups = IsExpanded ? _expandedGroups : _hudGroups;
        // Groups that were destroyed with their window would still match by priority, and widgets
        // would be hung into a dead parent.
        groups.RemoveAll(static group => !group.Group.Exists());
        var group = groups.Find(group => group.Priority == priority);
        if (group is null)
        {
            // Priority 3 gives a group named "03".
            group = new(priority, new SceneObject(priority.ToString("00", CultureInfo.InvariantCulture), container.SceneObject, rect: true));
            group.Group.Transform.ResetLocal();
            groups.Add(group);
            _groupsNeedSorting = true;
        }
        blip.uiMinimapBlip.SceneObject.SetParent(group.Group, keepWorld: false);
        blip.uiMinimapBlip.Transform.ResetLocal();
    }

    /// <summary>
    /// Lower priorities get lower sibling indices. Groups created in the order 5, 1, 3 get the
    /// indices 2, 0, 1.
    /// </summary>
    private void SortGroups(List<BlipPriorityParent> groups)
    {
        if (!_groupsNeedSorting)
            return;
        groups.Sort(static (one, other) => one.Priority.CompareTo(other.Priority));
        for (int i = 0; i < groups.Count; i++)
            groups[i].Group.SiblingIndex = i;
        _groupsNeedSorting = false;
    }
}
