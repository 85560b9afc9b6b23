using System.Text.Json.Nodes;

// Two charts in which the tools keep notes: who edits which definition, and which formats are accepted.
public static partial class PropertyEditor
{
    public partial class Project
    {
        private Chart? _lockChart, _formatChart;

        public Chart? LockChart => _lockChart ??= GetChart("PropertyEditorLocked");
        public Chart? FormatChart => _formatChart ??= GetChart("PropertyEditorFormat");

        /// <summary>Who holds the lock of a definition. Both are null if nobody does.</summary>
        public (DefEntry? Entry, PropertyEditorLockedDefComponent? Lock) GetLockForID(string defID) =>
            Find<PropertyEditorLockedDefComponent>(LockChart, found => found.lockedDefID == defID);

        /// <summary>Asks who holds locks now. It changes neither the tool's state nor its texts.</summary>
        public IEnumerator RefreshLocksRoutine()
        {
            if (LockChart is not { } chart)
                yield break;
            DataJSONGAXResponse? answer = null;
            yield return DataServerRequestDataJSONGetCharts(new JsonObject { ["defs"] = new JsonArray(new JsonObject { ["defName"] = chart.name }) },
                (_, reply) => answer = reply);
            foreach (var record in answer?.reply?.records ?? [])
                Process(record, -1);
        }

        /// <summary>Locks a definition, so that only this tool can change it. The service refuses if somebody else was faster.</summary>
        [NotYetUsed("Use LockRoutine: it ends with the answer of the service.")]
        public void SetLockForID(string userName, string defID) => Start(LockRoutine(userName, defID));

        /// <summary>Does what <see cref="SetLockForID"/> says, and ends with the answer of the service.</summary>
        public IEnumerator LockRoutine(string userName, string defID)
        {
            if (LockChart is not { } chart || GetLockForID(defID).Entry is not null || GetDefEntry(defID) is not { } locked)
                yield break;
            var entry = Prepare<PropertyEditorLockedTemplate>(chart, locked.DefName);
            var component = entry.GetComponent<PropertyEditorLockedDefComponent>()!;
            (component.userID, component.lockedDefID) = (userName, defID);
            yield return Create(entry);
        }

        [NotYetUsed("For a button that gives a definition back without a change.")]
        public void RemoveLockForID(string defID)
        {
            if (GetLockForID(defID).Entry is { } entry)
                LockChart!.Delete([entry]);
        }

        /// <summary>The accepted format of a template. Both are null if none was accepted.</summary>
        public (DefEntry? Entry, PropertyEditorFormatDefComponent? Format) GetFormatForTemplateClass(string templateClass) =>
            Find<PropertyEditorFormatDefComponent>(FormatChart, found => found.templateClass == templateClass);

        /// <summary>Accepts the format that a template has in this version of the game.</summary>
        public void SetFormatForTemplateClass(string templateClass)
        {
            if (FormatChart is not { } chart)
                return;
            RemoveFormatForTemplateClass(templateClass);
            var entry = Prepare<PropertyEditorFormatTemplate>(chart, templateClass);
            var component = entry.GetComponent<PropertyEditorFormatDefComponent>()!;
            (component.templateClass, component.userID) = (templateClass, LoginUserName);
            component.templateFormatHash = GetChartTemplate(templateClass).templateInstance.LocalFormatHash;
            Start(Create(entry));
        }

        public void RemoveFormatForTemplateClass(string templateClass)
        {
            if (GetFormatForTemplateClass(templateClass).Entry is { } entry)
                FormatChart!.Delete([entry]);
        }

        private static (DefEntry?, T?) Find<T>(Chart? chart, Func<T, bool> fits) where T : DefComponent
        {
            foreach (var entry in chart?.defEntries ?? [])
            {
                if (entry.GetComponent<T>() is { } component && fits(component))
                    return (entry, component);
            }
            return (null, null);
        }

        private static DefEntry Prepare<T>(Chart chart, string name) where T : ChartTemplateBase
        {
            var entry = new DefEntry(chart, "0", name) { Template = GetChartTemplate(typeof(T).Name) };
            entry.Template.templateInstance.OnCreated(entry);
            return entry;
        }

        private static IEnumerator Create(DefEntry entry)
        {
            entry.RebuildDataJSON();
            return entry.parentChart.CreateNewRoutine(entry.DefName, entry.TemplateClass, entry.DataJSON, null, null);
        }
    }
}
