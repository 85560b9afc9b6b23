/*
 * Holds the definitions of one chart in a list and in a dictionary by id, which Add and Remove
 * change together. Replace fills both from the records of the service and sets the stamp that
 * later goes out with commits and deletions. Committing, creating, restoring and deleting are
 * coroutines: each sends a request, waits for it, and touches the two collections only after the
 * service has agreed. The chart labelled AllLabel gathers the entries of the other charts at each
 * read of defEntries instead.
 */
using System.Text.Json.Nodes;

public static partial class PropertyEditor
{
    /// <summary>A chart with its definitions, as the authoring tool knows them.</summary>
    public partial class Chart(Project project, string name, string label)
    {
        internal const string AllLabel = "All";

        public readonly Project parentProject = project;
        public readonly string name = name;
        public readonly string label = label;

        /// <summary>Rises on the service with each change; -1 until it is known.</summary>
        public long dtStamp = -1;

        /// <summary>False for the chart that only lists the definitions of all others.</summary>
        public bool commitable = true;

        /// <summary>With an unknown stamp, the service refuses to change whatever others have changed. A refresh then finds out the stamp.</summary>
        private long KnownStamp => Math.Max(dtStamp, 0);

        private readonly List<DefEntry> _defEntries = [];
        /// <summary>
        /// Filled by Add alone. The gathering in defEntries doesn't touch it.
        /// </summary>
        private readonly Dictionary<string, DefEntry> defEntryDict = [];

        public IReadOnlyList<DefEntry> defEntries
        {
            get
            {
                if (label == AllLabel)
                {
                    // The same list is cleared and refilled at each read, so a list that was
                    // handed out earlier changes too, and reading defEntries again while
                    // enumerating it breaks the enumeration. Leaving this chart out of the query
                    // keeps the getter from calling itself without end.
                    _defEntries.Clear();
                    _defEntries.AddRange(parentProject.Charts.Where(chart => chart != this).SelectMany(static chart => chart.defEntries));
                }
                return _defEntries;
            }
        }

        public bool IsDirty => defEntries.Any(static entry => entry.IsDirty);
        public bool IsDirtyAndAllowCommit => commitable && defEntries.Any(static entry => entry is { IsDirty: true, AllowCommit: true });

        public DefEntry? GetDefEntry(string id) => id.Length > 0 ? defEntryDict.GetValueOrDefault(id) : null;
        /// <summary>
        /// Searches the list from the start and compares exactly; if several definitions share the
        /// name, the first one wins.
        /// </summary>
        public DefEntry? GetDefEntryWithDefName(string name) => defEntries.FirstOrDefault(entry => entry.DefName == name);

        public void RevertAll()
        {
            // The copy keeps the loop valid if a revert leads to another read of defEntries, which
            // refills the list of the All chart.
            foreach (var entry in defEntries.Where(static entry => entry.IsDirty).ToList())
                entry.Revert();
        }

        /// <summary>Takes the definitions that the service has sent. Edits that were not sent yet are made again on them.</summary>
        internal void Replace(List<DataJSONGAXResponseReplyDefRecord> records, long stamp)
        {
            // The edited entries must be picked before the list is cleared, or the unsent edits
            // would be lost.
            var edited = _defEntries.FindAll(static entry => entry.IsDirty);
            _defEntries.Clear();
            defEntryDict.Clear();
            dtStamp = stamp;
            foreach (var record in records)
            {
                var entry = new DefEntry(this, record);
                entry.RebuildFromDataJSON();
                entry.MapComponentsToTemplate();
                Add(entry);
            }
            // Runs after the loop, so that each draft meets a chart that already has its new
            // records. The old entry objects are dropped here; references to them from elsewhere
            // no longer belong to the list.
            edited.ForEach(entry => DefDrafts.Apply(new DefDraft(entry), this));
        }

        internal void Add(DefEntry entry)
        {
            // An id that is added twice stays twice in the list, while the lookup by id finds the
            // later one.
            _defEntries.Add(entry);
            defEntryDict[entry.defID] = entry;
        }

        private void Remove(DefEntry entry)
        {
            _defEntries.Remove(entry);
            defEntryDict.Remove(entry.defID);
        }

        [NotYetUsed("Use CommitRoutine: it ends with the answer of the service.")]
        public void Commit(string comment, bool formatChanges, List<DefEntry>? entries) => Start(CommitRoutine(comment, formatChanges, entries));

        /// <summary>
        /// Returns at once and gives the caller no result. Yield on DeleteRoutine where the outcome
        /// matters.
        /// </summary>
        public void Delete(List<DefEntry> entries) => Start(DeleteRoutine(entries));

        [NotYetUsed("Use CreateNewRoutine: it ends with the answer of the service.")]
        public void CreateNew(string defName, string? templateClass, string? dataJSON, Dictionary<string, JsonNode?>? columns,
            Action<DefEntry>? created) =>
            Start(CreateNewRoutine(defName, templateClass, dataJSON, columns, created));

        /// <summary>Sends the changed and deleted definitions.</summary>
        /// <param name="inCommitFormatChanges">Also sends those that were written with an older version of their classes.</param>
        /// <param name="inOverrideEntries">Null for all definitions of the chart.</param>
        public IEnumerator CommitRoutine(string inComment, bool inCommitFormatChanges, List<DefEntry>? inOverrideEntries)
        {
            const string header = "Committing";
            SetState(State.Committing, header, "Sending changes to server");
            if (!commitable)
            {
                LogError($"Attempted to commit from a non commitable chart: {name}");
                SetState(State.FailedCommitting, header, "Failed to commit");
                yield break;
            }
            // Entries in an older format are left out unless the caller asks for them, even when
            // dirty. The list is fixed here because the steps after the answer must work on
            // exactly the entries that were sent.
            var sent = (inOverrideEntries ?? defEntries)
                .Where(entry => entry is { IsDirty: true, AllowCommit: true } && (inCommitFormatChanges || !entry.IsWrongFormat))
                .ToList();
            // Has to come before ToRecord and before the texts are noted, so that both see the
            // current values of the components.
            sent.ForEach(static entry => entry.RebuildDataJSON());
            var (removed, changed) = (sent.FindAll(static entry => entry.MarkForDelete), sent.FindAll(static entry => !entry.MarkForDelete));
            // Each key is only added when it has entries. With nothing to send, the request still
            // goes out, with just the comment.
            var body = new JsonObject { ["comment"] = inComment };
            if (changed.Count > 0)
                body["mod"] = ListOf(changed.Select(static entry => entry.ToRecord()));
            if (removed.Count > 0)
                body["remove"] = ListOf(removed.Select(static entry => JsonValue.Create(int.Parse(entry.defID))));
            // The player may go on typing while the request is on its way.
            var texts = changed.ConvertAll(static entry => (entry.DefName, entry.DataJSON));

            // Stays false unless the callback reports success, so a request that ends without an
            // answer counts as failed.
            bool isDone = false;
            yield return DataServerRequest(DataServerCommands.ChangeProps, body, KnownStamp, (done, _) => isDone = done);
            if (!isDone)
            {
                // Leaves the entries as they are: nothing is removed or marked as sent, and the
                // same commit can be tried again.
                Fail(State.FailedCommitting, header, "Failed to commit");
                yield break;
            }
            // The two lists have the same order, so the index pairs each entry with the name and
            // text that were really sent, not with what was typed since.
            for (int i = 0; i < changed.Count; i++)
                changed[i].OnSent(texts[i].DefName, texts[i].DataJSON);
            removed.ForEach(Remove);
            // Comes last, when the sent entries are marked and the deleted ones are gone.
            DefDrafts.Save(parentProject);
        }

        /// <summary>
        /// Here "defName" carries the name of the chart, not of a definition. Removing the ids 7
        /// and 9 from a chart named Items gives [{"defName":"Items","records":[7,9]}].
        /// </summary>
        private JsonArray ListOf(IEnumerable<JsonNode> records) =>
            [new JsonObject { ["defName"] = name, ["records"] = new JsonArray([.. records]) }];

        /// <summary>Makes a definition on the service, and adds it here.</summary>
        public IEnumerator CreateNewRoutine(string inDefName, string? inTemplateClass, string? inDataJSON, Dictionary<string,
            JsonNode?>? inColumnData,
            Action<DefEntry>? inNewDefEntryCallback)
        {
            if (!commitable)
            {
                LogError($"Cannot create entries in {name} chart as it's not commitable");
                yield break;
            }
            JsonObject? answer = null;
            // The id comes from the service first, in a request of its own; the definition itself
            // is sent by AddRoutine. A success without a reply leaves the answer null and counts
            // as a failure.
            yield return DataServerRequest(DataServerCommands.GetNewID, new JsonObject { ["count"] = 1 }, (done, reply) => answer = done
                ? reply : null);
            if (answer is null)
            {
                // Passing on the current state means that a failed creation, unlike a failed
                // commit, asks for no new state.
                Fail(CurrentState, "Creating", "Failed to create");
                yield break;
            }
            var entry = new DefEntry(this, $"{(uint)(long)answer["reply"]!["startId"]!}", inDefName);
            if (inTemplateClass is not null)
                entry.TemplateClass = inTemplateClass;
            if (!string.IsNullOrEmpty(inDataJSON))
                entry.DataJSON = inDataJSON;
            // Class and text are set before this, because the components are built from the text.
            // OnCreated and OnMade follow once the components are there, and still before the
            // record is sent, so what they set goes along.
            entry.RebuildFromDataJSON();
            entry.MapComponentsToTemplate();
            entry.Template.templateInstance.OnCreated(entry);
            entry.OnMade(inColumnData);

            yield return AddRoutine(entry, inNewDefEntryCallback);
        }

        private IEnumerator AddRoutine(DefEntry entry, Action<DefEntry>? added)
        {
            bool isDone = false;
            // Sends no stamp, unlike commits and deletions.
            yield return DataServerRequest(DataServerCommands.ChangeProps, new JsonObject { ["mod"] = ListOf([entry.ToRecord(isNew: true)]) },
                (done, _) => isDone = done);
            if (!isDone)
            {
                Fail(CurrentState, "Creating", "Failed to create");
                yield break;
            }
            // Only now does the chart list the entry. After a failure it is dropped, and the
            // callback isn't called.
            Add(entry);
            added?.Invoke(entry);
        }

        /// <summary>Brings back a definition that was deleted on the service, as it was before, with its old id.</summary>
        public IEnumerator RestoreRoutine(HistoryEntryData lost, Action<DefEntry>? restored)
        {
            // This method is no iterator itself: the entry is built as soon as it is called, and
            // only the sending waits for the coroutine to run.
            var entry = new DefEntry(this, new DataJSONGAXResponseReplyDefRecord
            {
                _id = (uint)lost._id, DefName = lost.DefName, DataJSON = lost.DataJSON,
            });
            entry.RebuildFromDataJSON();
            entry.MapComponentsToTemplate();
            return AddRoutine(entry, restored);
        }

        /// <summary>Deletes definitions on the service, and here.</summary>
        public IEnumerator DeleteRoutine(List<DefEntry> inDelete)
        {
            var body = new JsonObject { ["remove"] = ListOf(inDelete.Select(static entry => JsonValue.Create(int.Parse(entry.defID)))) };
            bool isDone = false;
            // The caller's list is read again after the answer, so it must not change in the
            // meantime. It must not be the chart's own list either, since Remove would alter it
            // during the loop.
            yield return DataServerRequest(DataServerCommands.ChangeProps, body, KnownStamp, (done, _) => isDone = done);
            if (isDone)
                inDelete.ForEach(Remove);
            else
                Fail(CurrentState, "Deleting", "Failed to delete");
        }
    }
}
