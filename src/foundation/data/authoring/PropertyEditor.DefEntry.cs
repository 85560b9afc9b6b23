using System.Text.Json;
using System.Text.Json.Nodes;

public static partial class PropertyEditor
{
    /// <summary>
    /// A definition that can be edited. It knows its state on the service, so it can tell what was changed here, and take it back.
    /// </summary>
    public partial class DefEntry
    {
        public readonly Chart parentChart;
        public readonly string defID;

        private readonly StringBuilder _rebuildDataJSONSB = new();
        private readonly List<DefEntryComponent> _components = [];
        private bool _allowCommit = true, _markForDelete, _isDirty;
        private string _defName, _dataJSON = "", _serverDataJSON = "";
        private string? _fullCategoryName;

        /// <summary>The developer has chosen this template here, so the components are in today's format.</summary>
        private bool _userSetNewTemplateClass;
        private ChartTemplate? _template;

        public DefEntry(Chart chart, string id, string name) => (parentChart, defID, _defName, OriginalDefName) = (chart, id, name, name);

        public DefEntry(Chart chart, DataJSONGAXResponseReplyDefRecord record) : this(chart, $"{record._id}", record.DefName) =>
            _dataJSON = _serverDataJSON = OriginalDataJSON = record.DataJSON;

        /// <param name="record">An answer of the service with all columns.</param>
        public DefEntry(Chart chart, JsonObject record) : this(chart, record["_id"]!.ToString(), (string?)record["DefName"] ?? "")
        {
            _dataJSON = _serverDataJSON = OriginalDataJSON = (string?)record["DataJSON"] ?? "";
            foreach (var (name, value) in record
                .Where(static member => member.Key is not ("DefName" or "DataJSON" or "modified" or "project" or "_id")))
                ColumnData[name] = OriginalColumnData[name] = value?.DeepClone();
        }

        public string OriginalDefName { get; private set; }
        public string OriginalDataJSON { get; private set; } = "";
        public string OriginalTemplateFormatHash { get; private set; } = "";
        public string TemplateFormatHash { get; set; } = "";
        public string TemplateClass { get; set; } = "";

        /// <summary>Further columns of the chart that were changed here.</summary>
        public Dictionary<string, JsonNode?> ColumnData { get; } = [];
        public Dictionary<string, JsonNode?> OriginalColumnData { get; } = [];

        /// <summary>Null until the history was loaded.</summary>
        public List<HistoryEntry>? HistoryEntries { get; set; }
        public bool HasHistory => HistoryEntries is { Count: > 0 };

        /// <summary>What somebody else has changed too. The developer's own values stay, and the others' are in the comparison.</summary>
        public IReadOnlyList<string> Conflicts { get; internal set; } = [];

        public string DefName
        {
            get => _defName;
            set
            {
                if (_defName == value)
                    return;
                (_defName, _fullCategoryName) = (value, null);
                IsDirty = true;
            }
        }

        /// <summary>The components as text. Setting it changes nothing else: see <see cref="RebuildFromDataJSON"/>.</summary>
        public string DataJSON
        {
            get => _dataJSON;
            set => _dataJSON = value;
        }

        /// <summary>
        /// Whether something was changed here. Setting it to true compares the definition with its state on the service. Setting it to false
        /// makes the current state the one to compare with.
        /// </summary>
        public bool IsDirty
        {
            get => _isDirty;
            set
            {
                if (value)
                {
                    if (!FormatMode && IsWrongFormat)
                        return;
                    RebuildDataJSON();
                    DefDrafts.HaveChanged = true;
                    if (_defName != OriginalDefName || _dataJSON != OriginalDataJSON || _markForDelete)
                    {
                        _isDirty = true;
                        return;
                    }
                }
                _isDirty = false;
                Conflicts = [];
                (OriginalDefName, OriginalDataJSON) = (_defName, _dataJSON);
                ColumnData.CopyOver(OriginalColumnData);
            }
        }

        /// <summary>Definitions without this are not sent.</summary>
        public bool AllowCommit
        {
            get => _allowCommit && ValidForCommit;
            set => _allowCommit = value;
        }

        /// <summary>False if one of the fields holds a value that the game could not use.</summary>
        public bool ValidForCommit =>
            _components.TrueForAll(static component => component.FieldAttributes().All(static mark => mark.ValidForCommitting));

        /// <summary>What the fields can't hold, but do: see <see cref="FieldLimits"/>.</summary>
        internal IEnumerable<WrongValue> WrongValues =>
            _components.Select(static component => component.DefComponentInstance).OfType<DefComponent>()
                .SelectMany(static component => FieldLimits.FindWrong(component));

        public bool MarkForDelete
        {
            get => _markForDelete;
            set
            {
                _markForDelete = value;
                IsDirty = true;
            }
        }

        /// <summary>
        /// Keeps an edit of a definition that somebody has brought into the format of another version of the game meanwhile. It can be sent after a
        /// repair, or with that version.
        /// </summary>
        internal void KeepEdit() => _isDirty = true;

        /// <summary>Takes back everything that was not sent.</summary>
        public void Revert()
        {
            _components.ForEach(static component => component.ClearDefComponentInstance());
            _markForDelete = false;
            (_defName, _fullCategoryName, _dataJSON) = (OriginalDefName, null, _serverDataJSON);
            RebuildFromDataJSON();
            MapComponentsToTemplate();
            IsDirty = false;
            DefDrafts.HaveChanged = true;
        }

        public IReadOnlyList<DefEntryComponent> Components => _components;

        [NotYetUsed("The template decides which components a definition has.")]
        public void AddComponent(DefEntryComponent component)
        {
            _components.Add(component);
            IsDirty = true;
        }

        [NotYetUsed("The template decides which components a definition has.")]
        public void RemoveComponent(DefEntryComponent component)
        {
            _components.Remove(component);
            IsDirty = true;
        }

        public DefEntryComponent? GetDefEntryComponent(string componentClass) =>
            _components.Find(component => component.ComponentClass == componentClass);

        /// <summary>The first component of exactly this class.</summary>
        public T? GetComponent<T>() where T : DefComponent =>
            _components.Select(static component => component.DefComponentInstance).FirstOrDefault(static found => found?.GetType() == typeof(T)) as T;

        /// <summary>Writes the components into <see cref="DataJSON"/>.</summary>
        public void RebuildDataJSON()
        {
            _components.ForEach(static component => component.RebuildComponentJSON());
            string before = _dataJSON;
            DefEntryText.Write(_rebuildDataJSONSB, HasUnknownTemplate ? TemplateClass : Template.templateType.Name, WrittenFormatHash,
                _components.ConvertAll(static component => (component.ComponentClass, component.ComponentIsCustom, component.ComponentJSON)));
            _dataJSON = _rebuildDataJSONSB.Equals(before) ? before : _rebuildDataJSONSB.ToString();
            _cachedDiffText = null;
        }

        /// <summary>Reads the components from <see cref="DataJSON"/>.</summary>
        /// <returns>False if the text is damaged. The definition has no components then.</returns>
        public bool RebuildFromDataJSON()
        {
            if (_dataJSON.Length == 0)
                return true;
            _components.Clear();
            _cachedDiffText = null;
            try
            {
                var data = JsonNode.Parse(_dataJSON)!.AsObject();
                if ((string?)data["templateClass"] is not { Length: > 0 } template)
                    return false;
                TemplateClass = template;
                TemplateFormatHash = OriginalTemplateFormatHash = (string?)data["templateFormatHash"] ?? "";
                foreach (var component in data["components"]?.AsArray() ?? [])
                {
                    if (component?["componentClass"] is not { } name || component["componentJSON"] is not JsonObject fields)
                        throw new JsonException("A component has no class or no fields.");
                    _components.Add(new DefEntryComponent(this, (string)name!, fields.ToJsonString(_pretty))
                    {
                        ComponentIsCustom = (bool?)component["componentIsCustom"] == true,
                    });
                }
                return true;
            }
            catch (Exception problem) when (problem is JsonException or InvalidOperationException)
            {
                LogError($"Exception on DataJSON for {_defName}\n{_dataJSON}");
                Dbg.LogException(problem);
                _components.Clear();
                return false;
            }
        }

        /// <summary>The definition as the service stores it.</summary>
        internal JsonObject ToRecord(bool isNew = false)
        {
            var record = new JsonObject { ["DefName"] = _defName, ["DataJSON"] = _dataJSON };
            foreach (var (name, value) in ColumnData)
                record[name] = value?.DeepClone();
            if (isNew)
                (record["_id"], record["_vxk_new"]) = (int.Parse(defID), true);
            else
                record.Insert(0, "_id", int.Parse(defID));
            return record;
        }

        /// <summary>The service has stored this state. If the developer has typed on meanwhile, the rest stays to be sent.</summary>
        internal void OnSent(string name, string data)
        {
            TemplateFormatHash = OriginalTemplateFormatHash = WrittenFormatHash;
            (OriginalDefName, OriginalDataJSON, _serverDataJSON, Conflicts) = (name, data, data, []);
            ColumnData.CopyOver(OriginalColumnData);
            RebuildDataJSON();
            _isDirty = _defName != name || _dataJSON != data || _markForDelete;
        }

        /// <summary>The definition is complete, and the service will get it as it is now.</summary>
        internal void OnMade(Dictionary<string, JsonNode?>? columns)
        {
            columns?.CopyOver(ColumnData);
            RebuildDataJSON();
            OnSent(_defName, _dataJSON);
        }
    }

    /// <summary>The layout of <see cref="FieldJson"/>, so that equal components have equal texts.</summary>
    private static readonly JsonSerializerOptions _pretty = new()
    {
        WriteIndented = true, Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };
}
