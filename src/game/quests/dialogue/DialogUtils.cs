/*
 * Finds dialogue definitions by id or through lists of ids, and loads their bundles for an owner.
 * Each way through a list goes by AvailableFrom, which keeps the ids that pass IsDialogAvailable
 * and turns them into definitions; GetDialog takes an id directly and doesn't look at dates. Load
 * then makes one copy below the owner, while LoadAll runs as a routine on GCR.instance, which must
 * exist by then. Results come only through callbacks, and no state is kept between calls.
 */
using Controllers = System.Action<System.Collections.Generic.List<DialogueTreeController>>;
using Copies = System.Action<System.Collections.Generic.List<Tamsel.Engine.SceneObject>>;

/// <summary>Finds and loads dialogues, and reads the marks for expressions in their lines.</summary>
public static partial class DialogUtils
{
    private const string Reason = "Talks are opened by the graphs of characters, which hold them.";

    /// <summary>Loads a dialogue below its owner. Doesn't call back if there is no such dialogue.</summary>
    [NotYetUsed(Reason)]
    public static void GetDialog(SceneObject owner, string dialogDefId, Action<SceneObject>? callback) =>
        Load(owner, Find(dialogDefId), callback);

    [NotYetUsed(Reason)]
    public static void GetDialog(SceneObject owner, string dialogDefId, Action<DialogueTreeController>? callback) =>
        Load(owner, Find(dialogDefId), callback);

    /// <summary>Loads the first dialogue of a list that is available today. Doesn't call back if there is none.</summary>
    [NotYetUsed(Reason)]
    public static void GetDialogFromList(SceneObject owner, string listDefId, Action<SceneObject>? callback) =>
        Load(owner, GetDialogDefComponentAvailableFromList(listDefId), callback);

    /// <summary>
    /// Differs from the overload above only in the callback's type, which decides what Load asks
    /// for: here the controller instead of the scene object.
    /// </summary>
    public static void GetDialogFromList(SceneObject owner, string listDefId, Action<DialogueTreeController>? callback) =>
        Load(owner, GetDialogDefComponentAvailableFromList(listDefId), callback);

    /// <summary>Loads copies of all dialogues of a list that are available today.</summary>
    [NotYetUsed(Reason)]
    public static void GetAllAvailableDialogFromList(SceneObject owner, string listDefId, Copies? callback)
    {
        // With no available dialogue no routine starts, so the callback isn't called with an empty
        // list either.
        if (GetAllDialogDefComponentsAvailableFromList(listDefId) is { Count: > 0 } dialogs)
            GCR.instance.OrFail().StartRoutine(LoadAll(dialogs, callback, (dialog, loaded) =>
                owner.InstantiateBundledAssetAndWait<SceneObject>(dialog.BundleID, owner.Transform, true, loaded)));
    }

    /// <summary>Loads the controllers of all dialogues of a list that are available today, without copying them into the scene.</summary>
    [NotYetUsed(Reason)]
    public static void GetAllAvailableDialogFromList(SceneObject owner, string listDefId, Controllers? callback)
    {
        if (GetAllDialogDefComponentsAvailableFromList(listDefId) is { Count: > 0 } dialogs)
            GCR.instance.OrFail().StartRoutine(LoadAll(dialogs, callback, (dialog, loaded) =>
                owner.LoadBundledAssetAndWait<DialogueTreeController>(dialog.BundleID, loaded)));
    }

    /// <summary>
    /// Yields the loads one after another in the order of the list. Each load gets all.Add as its
    /// callback, so a load that never calls back leaves the result shorter: of three dialogues, two
    /// may arrive. The caller hears once, after the last.
    /// </summary>
    private static IEnumerator LoadAll<T>(List<DialogDefComponent> dialogs, Action<List<T>>? callback,
        Func<DialogDefComponent, Action<T>, IEnumerator> load)
    {
        var all = new List<T>();
        foreach (var dialog in dialogs)
            yield return load(dialog, all.Add);
        callback?.Invoke(all);
    }

    /// <summary>
    /// A missing definition and an empty bundle path end the same way: nothing is loaded and the
    /// callback stays silent.
    /// </summary>
    private static void Load<T>(SceneObject owner, DialogDefComponent? dialog, Action<T>? callback) where T : class
    {
        if (dialog is { BundleID.Length: > 0 })
            owner.InstantiateBundledAsset<T>(dialog.BundleID, owner.Transform, true, callback);
    }

    /// <summary>
    /// AvailableFrom is lazy, so the search stops at the first match and later ids aren't checked.
    /// The order of the list is thus its priority.
    /// </summary>
    public static DialogDefComponent? GetDialogDefComponentAvailableFromList(string listDefId) => AvailableFrom(listDefId).FirstOrDefault();

    [NotYetUsed(Reason)]
    public static List<DialogDefComponent> GetAllDialogDefComponentsAvailableFromList(string listDefId) => [.. AvailableFrom(listDefId)];

    /// <summary>
    /// An unknown list counts as empty. Ids keep their order, and one that is listed twice comes
    /// out twice.
    /// </summary>
    private static IEnumerable<DialogDefComponent> AvailableFrom(string listDefId) =>
        (ListChartData.GetDefComponentWithDefID<ListDefComponent>(listDefId)?.DefIDs ?? [])
            .Where(IsDialogAvailable).Select(Find).OfType<DialogDefComponent>();

    public static bool IsDialogAvailable(string dialogDefId)
    {
        if (Find(dialogDefId) is not { } dialog)
            return false;
        // Entries without a calendar component are dropped here, so they don't count as periods
        // below.
        var calendars = CalendarChartData.GetDefComponentsWithDefIDs<AvailabilityDefComponent>(dialog.calendarRefs)
            .OfType<AvailabilityDefComponent>().ToList();
        // One open period is enough. If three references yield one calendar, that one decides
        // alone; if they yield none, the dialogue's own dates decide, although calendarRefs isn't
        // empty.
        return calendars.Count > 0
            ? calendars.Exists(static calendar => calendar.chartDateAvailability.IsAvailable)
            : dialog.availability.IsAvailable;
    }

    private static DialogDefComponent? Find(string dialogDefId) => DialogChartData.GetDefComponentWithDefID<DialogDefComponent>(dialogDefId);
}
