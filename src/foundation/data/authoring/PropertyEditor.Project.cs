/*
 * Keeps the charts of one project and runs the longer exchanges with the authoring service as
 * coroutines: sending, posting, refreshing and loading history. A refresh asks for the stamps of
 * the charts, takes what it can from the cache, downloads the rest and hands each record to
 * Process, which fills the chart. The request callbacks only set a local variable, which the
 * routine checks once the request has ended. Progress and failure go through the shared
 * CurrentState: these routines end in Idle, or in a failed state that callers have to look at,
 * since a coroutine returns nothing.
 */
using System.Text.Json.Nodes;

public static partial class PropertyEditor
{
    /// <summary>A project of the authoring service: a set of charts.</summary>
    public partial class Project
    {
        public readonly string name;
        public readonly string label;
        public readonly int projID;

        private const string ChartsFailed = "Refresh all charts failed";
        /// <summary>
        /// Refreshes replace the definitions inside these charts and keep the Chart objects, so
        /// references to a chart, such as the one that LockChart remembers, stay good.
        /// </summary>
        private readonly List<Chart> charts;

        public Project(GTSResponseReplyProject found)
        {
            (name, label, projID) = (found.name, found.label, found.id);
            // The first chart isn't commitable, and that flag is what later loops use to pass over
            // it. The others are sorted by character codes, so "Zebra" comes before "apple".
            charts = [new Chart(this, Chart.AllLabel, Chart.AllLabel) { commitable = false },
                .. found.defs.Select(chart => new Chart(this, chart.name, chart.label)).OrderBy(static chart => chart.label, StringComparer.Ordinal)];
        }

        /// <summary>All charts were downloaded, and the stored edits were made again on them.</summary>
        public bool IsLoaded { get; private set; }

        /// <summary>The first one is no real chart: it lists the definitions of all others.</summary>
        public IReadOnlyList<Chart> Charts => charts;

        public bool IsDirty => charts.Exists(static chart => chart.commitable && chart.IsDirty);

        /// <summary>Finds a chart by its name or its label.</summary>
        public Chart? GetChart(string name) => charts.Find(chart => chart.name == name || chart.label == name);

        /// <summary>
        /// Looks through the commitable charts in their order and returns the first match.
        /// AddDiffLine passes any piece of text between quotes, so an unknown id has to give null
        /// and not an exception.
        /// </summary>
        public DefEntry? GetDefEntry(string id)
        {
            foreach (var chart in charts)
            {
                if (chart.commitable && chart.GetDefEntry(id) is { } entry)
                    return entry;
            }
            return null;
        }

        [NotYetUsed("For a button that takes back all changes at once.")]
        public void RevertAll() => charts.ForEach(static chart => chart.RevertAll());

        [NotYetUsed("The editor exports one chart at a time.")]
        public string ExportAsJSON() => new ExportProject(this).ToJSON(true);

        [NotYetUsed("Use CommitAllChartsRoutine: it ends with the answer of the service.")]
        public void CommitAllCharts(string comment, bool post) => Start(CommitAllChartsRoutine(comment, post));

        [NotYetUsed("Use PostRoutine: it ends with the answer of the service.")]
        public void Post() => Start(PostRoutine());

        [NotYetUsed("Use BuildManifestRoutine: it ends with the answer of the service.")]
        public void BuildManifest() => Start(BuildManifestRoutine());

        /// <summary>
        /// Null stands for all charts here, so this also restores the drafts and sets IsLoaded.
        /// </summary>
        [NotYetUsed("Use RefreshChartsRoutine: it ends with the answer of the service.")]
        public void RefreshAllCharts(Action? finished) => Start(RefreshChartsRoutine(null, finished));

        [NotYetUsed("Use RefreshChartsRoutine: it ends with the answer of the service.")]
        public void RefreshChartsAsync(List<Chart>? charts, Action? finished) => Start(RefreshChartsRoutine(charts, finished));

        /// <summary>Sends the changes of all charts, as far as they may be sent. Stops at the first chart that the service refuses.</summary>
        /// <param name="inPost">Then also delivers them to the game.</param>
        public IEnumerator CommitAllChartsRoutine(string inComment, bool inPost)
        {
            SetState(State.Committing, "Committing", "Sending changes to server");
            bool hasSent = false;
            // The list is fixed before the first chart is sent. A chart that gets its first change
            // while others are being sent waits for the next commit.
            foreach (var chart in charts.Where(static chart => chart.IsDirtyAndAllowCommit).ToList())
            {
                hasSent = true;
                yield return chart.CommitRoutine(inComment, false, null);
                // CommitRoutine reports a refusal only through the state. If the second of three
                // charts is refused, the first stays sent, the third isn't tried, nothing is
                // posted, and the failed state remains for the tool to show.
                if (CurrentState == State.FailedCommitting)
                    yield break;
            }
            // PostRoutine sets its own final state, so Idle belongs only in the other branch:
            // after a failed post it would hide the failure. Without a sent chart nothing is
            // posted, even if inPost is true.
            if (inPost && hasSent)
                yield return PostRoutine();
            else
                CurrentState = State.Idle;
        }

        /// <summary>Delivers everything that was sent to the game.</summary>
        public IEnumerator PostRoutine()
        {
            SetState(State.Posting, "Posting", "Waiting for server to post");
            yield return Deliver(DataServerCommands.PostToGame, "Failed to post to game", "Failed to post");
        }

        /// <summary>Lets the service build again what was delivered last.</summary>
        public IEnumerator BuildManifestRoutine()
        {
            CurrentState = State.Posting;
            yield return Deliver(DataServerCommands.BuildManifest, "Failed to build manifest");
        }

        /// <summary>
        /// Ends in Idle or FailedPosting for both commands. The result starts as false, so a
        /// request that never calls back counts as failed too. The log text falls back to the
        /// failure text if no other is given.
        /// </summary>
        private static IEnumerator Deliver(string command, string failure, string? error = null)
        {
            bool isDone = false;
            yield return DataServerRequest(command, null, (done, _) => isDone = done);
            if (isDone)
                CurrentState = State.Idle;
            else
                Fail(State.FailedPosting, "Posting", failure, WithAnswer(error ?? failure));
        }

        /// <summary>Downloads the charts that have changed since they were downloaded last.</summary>
        /// <param name="inCharts">Null for all charts.</param>
        public IEnumerator RefreshChartsRoutine(List<Chart>? inCharts, Action? inOnFinishedCallback)
        {
            const string header = "Updating Charts";
            SetState(State.Refreshing, header, "Asking server for changed chart list");
            var wanted = (inCharts ?? charts).FindAll(static chart => chart.commitable);
            // Stays empty if the poll brings nothing. Then no cached copy is accepted, all wanted
            // charts are downloaded, none is written to the cache, and Process gets -1 for each.
            Dictionary<string, long> stamps = [];
            yield return PollRoutine(wanted.Select(static chart => chart.name), changed => stamps = changed);
            CurrentStateProgress = "Loading cached charts";
            // Hands control back, so that the new progress text can appear before the work that
            // blocks.
            yield return null;

            var loaded = new Dictionary<string, DataJSONGAXResponseReplyRecord>();
            var missing = new JsonArray();
            foreach (var chart in wanted)
            {
                // A cached copy counts only if the poll gave a stamp, the cache has a copy for it,
                // and the copy can be read. Otherwise the chart joins the download.
                if (stamps.TryGetValue(chart.name, out long stamp) && ChartCache.Find(chart.name, stamp) is { } cached
                    && Read<DataJSONGAXResponseReplyRecord>(cached) is { } record)
                    loaded[chart.name] = record;
                else
                    missing.Add(new JsonObject { ["defName"] = chart.name });
            }
            if (missing.Count > 0)
            {
                CurrentStateProgress = "Downloading changed charts";
                JsonObject? answer = null;
                yield return DataServerRequest(DataServerCommands.GetCharts, new JsonObject { ["defs"] = missing }, (done, reply) => answer = done
                    ? reply : null);
                if (answer is null)
                {
                    // No chart has been replaced yet, so a failure leaves all as they were. The
                    // cached records found above are dropped as well, and the callback isn't
                    // called.
                    Fail(State.FailedRefreshing, header, "Error downloading charts from server", ChartsFailed);
                    yield break;
                }
                foreach (var chart in answer["reply"]!["records"]!.AsArray())
                {
                    // The same text is parsed here and stored in the cache, so a cached chart
                    // later takes the same way through Read as a downloaded one.
                    string text = chart!.ToJsonString(), name = (string)chart["defName"]!;
                    // Without a stamp nobody could tell later whether the copy is still good.
                    if (stamps.TryGetValue(name, out long stamp))
                        ChartCache.Write(name, stamp, text);
                    if (Read<DataJSONGAXResponseReplyRecord>(text) is { } record)
                        loaded[name] = record;
                }
            }
            CurrentStateProgress = "Processing charts";
            yield return null;
            foreach (var (name, record) in loaded)
            {
                CurrentStateProgress = $"Processing chart {name}";
                // A stamp of -1 means that the poll gave none for this chart.
                Process(record, stamps.GetValueOrDefault(name, -1));
                yield return null;
            }
            // Drafts are edits on downloaded definitions, so they come after Process, and IsLoaded
            // turns true only after them. A refresh of chosen charts does neither.
            if (inCharts is null)
            {
                DefDrafts.Restore(this);
                IsLoaded = true;
            }
            CurrentState = State.Idle;
            // Called after the state is Idle, so a callback that starts another routine doesn't
            // get its state overwritten.
            inOnFinishedCallback?.Invoke();
        }

        /// <summary>Downloads charts even if they have not changed.</summary>
        public IEnumerator RefreshChartsRoutineFast(List<Chart>? inCharts, Action? inOnFinishedCallback)
        {
            // The cache is neither read nor written here, and drafts and IsLoaded stay untouched,
            // even when all charts are refreshed.
            CurrentState = State.Refreshing;
            // Without the stamps, the service would later refuse the developer's changes.
            Dictionary<string, long> stamps = [];
            yield return PollRoutine((inCharts ?? charts).Select(static chart => chart.name), changed => stamps = changed);
            var wanted = new JsonArray([.. (inCharts ?? charts).Select(static chart => new JsonObject { ["defName"] = chart.name })]);
            DataJSONGAXResponse? answer = null;
            yield return DataServerRequestDataJSONGetCharts(new JsonObject { ["defs"] = wanted }, (_, reply) => answer = reply);
            // The callback ignores whether the request succeeded: a missing reply is the sign of
            // failure, and the charts then keep their content.
            if (answer is null)
            {
                Fail(State.FailedRefreshing, "Refreshing", "Error downloading charts from server", ChartsFailed);
                yield break;
            }
            foreach (var record in answer.reply!.records)
                Process(record, stamps.GetValueOrDefault(record.defName, -1));
            CurrentState = State.Idle;
            inOnFinishedCallback?.Invoke();
        }

        /// <summary>
        /// RefreshLocksRoutine uses this too, with -1 as it has no stamp. A record for an unknown
        /// chart is logged and skipped, so the caller's loop goes on with the rest.
        /// </summary>
        private void Process(DataJSONGAXResponseReplyRecord record, long stamp)
        {
            if (GetChart(record.defName) is { } chart)
                chart.Replace(record.defRecords, stamp);
            else
                LogError($"Chart {record.defName} not found in getcharts command");
        }

        /// <summary>Loads the changes of the last 30 days, the newest first.</summary>
        /// <param name="inChart">Only those of this chart.</param>
        /// <param name="inDef">Without a chart: all changes of this definition, however old.</param>
        public IEnumerator RefreshHistoryRoutine(Chart? inChart, DefEntry? inDef, Action<List<HistoryEntry>>? inOnFinishedCallback)
        {
            const string header = "Getting History";
            SetState(State.RefreshingHistory, header, "Downloading history from server");
            var body = new JsonObject { ["type"] = "data" };
            // If both are given, the chart decides and the definition's id isn't sent. Ids travel
            // as numbers, so defID must be an integer: "42" becomes 42.
            if (inChart is not null)
                body["defType"] = inChart.name;
            else if (inDef is not null)
                (body["defType"], body["IDs"]) = (inDef.parentChart.name, new JsonArray(int.Parse(inDef.defID)));
            // Left out only for a definition without a chart. The time is in Unix milliseconds, so
            // 30 days are 2,592,000,000 before now.
            if (inChart is not null || inDef is null)
                body["start"] = new DateTimeOffset(CoreDateUtils.Now.AddDays(-30)).ToUnixTimeMilliseconds();
            JsonObject? answer = null;
            yield return DataServerRequest(DataServerCommands.History, body, (done, reply) => answer = done ? reply : null);
            if (answer is null)
            {
                Fail(State.FailedRefreshingHistory, header, "Error receiving history from server", "Refresh history failed");
                yield break;
            }
            CurrentStateProgress = "Processing history";
            yield return null;
            // Without an array of records the history is empty, and records that give no
            // HistoryEntry drop out. Reversing turns 1, 2, 3 into 3, 2, 1.
            var history = (answer["reply"]!["records"] as JsonArray ?? [])
                .Select(static change => Read<HistoryEntry>(change!.ToJsonString())).OfType<HistoryEntry>()
                .Reverse().ToList();
            // An empty list is stored too: it says that the history was loaded and has nothing,
            // while null means not loaded.
            inDef?.HistoryEntries = history;
            CurrentState = State.Idle;
            inOnFinishedCallback?.Invoke(history);
        }

        /// <summary>Compares all definitions with what the service has, after a change of their classes.</summary>
        public IEnumerator RebuildAllDataJSONsRoutine()
        {
            int count = 0;
            foreach (var chart in charts.Where(static chart => chart.commitable))
            {
                // The routine pauses inside this loop. Index and Count are read anew each time, so
                // a list that changes meanwhile doesn't break an enumerator.
                for (int i = 0; i < chart.defEntries.Count; i++)
                {
                    // This starts a comparison and may well end with false: the setter writes the
                    // components anew and keeps true only if something differs from the original.
                    // Definitions in a wrong format are left alone unless FormatMode is on.
                    chart.defEntries[i].IsDirty = true;
                    // The count runs on across charts: with 60 and 70 definitions, the pause comes
                    // after the 40th of the second chart.
                    if (++count % 100 == 0)
                        yield return null;
                }
            }
        }
    }

    /// <summary>
    /// An iterator does nothing until it is run, so without an instance the routine has no effect,
    /// not even on the state.
    /// </summary>
    private static void Start(IEnumerator routine) => GCR.instance.OrNull()?.StartRoutine(routine);

    /// <summary>Says why something failed. A refusal is for the developer, but a service that doesn't answer is an error.</summary>
    /// <param name="what">What the developer reads in the tool.</param>
    /// <param name="error">What the log says. Null for the same text, with the answer of the service.</param>
    private static void Fail(State state, string header, string what, string? error = null)
    {
        error ??= WithAnswer(what);
        // With a refusal "locked", the tool shows "Failed to post to game: locked" and the log
        // gets a warning. With an empty refusal, it shows only the first part and the log gets an
        // error.
        SetState(state, header, LastRefusal.Length > 0 ? $"{what}: {LastRefusal}" : what);
        if (LastRefusal.Length > 0)
            Dbg.LogWarning($"#PropertyEditor# {error}");
        else
            LogError(error);
    }

    /// <summary>
    /// Reads the shared last answer at the moment of the call, so build the text after the request
    /// has ended and before another one starts.
    /// </summary>
    private static string WithAnswer(string what) => $"{what} with response\n{_lastAnswer}";
}
