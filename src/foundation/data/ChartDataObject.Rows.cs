using Microsoft.Data.Sqlite;

// Reads defs from the database, one by one or all at once, and caches them.
public abstract partial class ChartDataObject<T, U>
{
    private readonly Dictionary<string, T> _parsedDefsByID = [];
    private readonly HashSet<string> _notFoundDefIDs = [];
    private readonly List<string> _tokens = [];
    private List<string> _defHeaderNames = [];
    private List<T>? _defList;
    private bool _isReloaded;
    private SqliteCommand? _rowQuery;

    /// <summary>The folder that the bundle ids of this chart's defs are relative to.</summary>
    public virtual string BundleRoot => "";

    /// <summary>
    /// Charts with several classes of defs create the right one here. Null means a plain <typeparamref name="T"/>.
    /// </summary>
    protected virtual T? CreateDef(Dictionary<string, string> inHeaderNameToDataDict) => null;

    public override bool isReloaded
    {
        get => _isReloaded;
        set
        {
            _isReloaded = value;
            if (value)
                return;
            _defHeaderNames = [];
            _defList = null;
            ClearParsedDefs();
        }
    }

    /// <summary>
    /// All defs in the order of their rows. Clearing parsed defs keeps this list; reloading the chart builds a new one.
    /// </summary>
    public List<T> defList
    {
        get
        {
            LazyReload();
            return _defList ??= ForceLoadAllDefs();
        }
    }

    public override void ClearParsedDefs()
    {
        _parsedDefsByID.Clear();
        _notFoundDefIDs.Clear();
    }

    public void LazyReload()
    {
        if (!_isReloaded)
            ReloadChart();
    }

    public void ReloadChart()
    {
        isReloaded = false;
        _isReloaded = true;
        BundledDefComponent.bundleIDRootFromChartName.TryAdd(ChartName, BundleRoot);
        if (typeof(T).IsAssignableTo(typeof(BundledDef)))
            BundledDef.bundleRootDict.TryAdd(ChartName, BundleRoot);
        _defHeaderNames = [.. QueryDataWithDefID(HeaderID).Split(',')];
        OnReloaded();
    }

    /// <summary>Called after each loading of the chart, when the column names are known.</summary>
    protected virtual void OnReloaded() { }

    protected override void OnDestroy()
    {
        _rowQuery?.Dispose();
        UnsetInstance();
    }

    private T? Find(string id, bool showErrors)
    {
        if (_parsedDefsByID.TryGetValue(id, out var known))
            return known;
        if (_notFoundDefIDs.Contains(id))
        {
            if (showErrors)
                LogError($"Unable to find DefID: {id} on {ChartName}");
            return null;
        }
        string line = QueryDataWithDefID(id);
        if (line != "-1")
            TryParseData(id, line);
        if (_parsedDefsByID.TryGetValue(id, out var found))
            return found;
        _notFoundDefIDs.Add(id);
        return null;
    }

    /// <summary>Creates a def from its line. A damaged line is reported and left out, so that the other defs can still be used.</summary>
    private void TryParseData(string id, string line)
    {
        if (line.Length == 0)
        {
            LogError($"Line is empty for defID: {id}, not parsing");
            return;
        }
        try
        {
            ParseData(line);
        }
        catch (Exception exception)
        {
            Dbg.LogException(exception);
            LogError($"Above exception occured when parsing def: {id} on chart: {ChartName}");
        }
    }

    /// <summary>Reads the line of a def from the database; "-1" if there is none.</summary>
    public string QueryDataWithDefID(string inDefID)
    {
        if (DBEntry is not { Connection: { } connection } entry)
            return "-1";
        try
        {
            if (_rowQuery?.Connection != connection)
            {
                _rowQuery?.Dispose();
                _rowQuery = connection.CreateCommand();
                _rowQuery.CommandText = $"SELECT data FROM \"{ChartName}\" WHERE defId = $id LIMIT 1";
                _rowQuery.Parameters.Add("$id", SqliteType.Text);
            }
            _rowQuery.Parameters[0].Value = entry.Hide(inDefID);
            return _rowQuery.ExecuteScalar() is string data ? entry.ShowRow(data, inDefID) : "-1";
        }
        catch (Exception exception)
        {
            Dbg.LogException(exception);
            LogError($"Exception with defID: {inDefID} on chart {ChartName}, not parsing");
            return "-1";
        }
    }

    /// <summary>Creates a def from its line and caches it, unless the cache has it already.</summary>
    /// <exception cref="InvalidDataException">The line has fewer cells than the chart has columns.</exception>
    public void ParseData(string inData)
    {
        _tokens.Clear();
        ChartRow.Read(inData, _tokens);
        if (_tokens.Count < _defHeaderNames.Count)
        {
            string columns = string.Join(", ", _defHeaderNames);
            throw new InvalidDataException($"A row has {_tokens.Count} cells, but {ChartName} has the columns {columns}: {inData}");
        }
        var cells = new Dictionary<string, string>(_defHeaderNames.Count);
        for (int i = 0; i < _defHeaderNames.Count; i++)
            cells.Add(_defHeaderNames[i], _tokens[i]);

        var def = CreateDef(cells) ?? new T();
        def.headerNameToDataDict = cells;
        def.parentChartName = ChartName;
        try
        {
            def.Load();
        }
        catch (Exception exception)
        {
            Dbg.LogException(exception);
            LogError($"Above exception occured when parsing line {inData} in chart {ChartName}");
        }
        if (cells.TryGetValue("DefID", out string? id))
            _parsedDefsByID.TryAdd(id, def);
    }

    private List<T> ForceLoadAllDefs()
    {
        ClearParsedDefs();
        foreach (var row in GetAllDefEntries())
            TryParseData(row.defId, row.data);
        return [.. _parsedDefsByID.Values];
    }

    /// <summary>Reads the lines of all defs from the database.</summary>
    public static List<CoreChartDataManager.DBSqlTableEntry> GetAllDefEntries() => _instance.Exists() ? _instance.Query("", []) : [];

    public List<T> InstanceGetDefsWithDefIDs(List<string>? inDefIDs, bool inShowErrors = false)
    {
        if (inDefIDs is not { Count: > 0 })
            return [];
        var missing = inDefIDs.Where(id => !_parsedDefsByID.ContainsKey(id)).Distinct().ToArray();
        foreach (var row in missing.Length > 0 ? Query($"WHERE defId IN ({string.Join(',', missing.Select((_, i) => $"$id{i}"))})", missing) : [])
            TryParseData(row.defId, row.data);
        return [.. inDefIDs.Where(BaseDef.isValidDefID).Select(id => Find(id, inShowErrors)).OfType<T>()];
    }

    public override List<(string DefID, string Template)> GetAllDefIDs() =>
        [.. Query("", [], "''").Select(row => (row.defId, row.template))];

    /// <summary>Reads unscrambled rows, without the row that holds the column names.</summary>
    /// <param name="condition">SQL that refers to the ids as $id0, $id1 and so on.</param>
    /// <param name="ids">The values of these parameters.</param>
    /// <param name="data">'' leaves the lines of the defs out, which is faster.</param>
    private List<CoreChartDataManager.DBSqlTableEntry> Query(string condition, string[] ids, string data = "data")
    {
        var rows = new List<CoreChartDataManager.DBSqlTableEntry>();
        if (DBEntry is not { Connection: { } connection } entry)
            return rows;
        try
        {
            using var query = connection.CreateCommand();
            query.CommandText = $"SELECT defId, template, {data} FROM \"{ChartName}\" {condition}";
            for (int i = 0; i < ids.Length; i++)
                query.Parameters.AddWithValue($"$id{i}", entry.Hide(ids[i]));
            using var reader = query.ExecuteReader();
            while (reader.Read())
            {
                string id = entry.Show(reader.GetString(0));
                if (id == HeaderID)
                    continue;
                try
                {
                    string line = reader.GetString(2);
                    rows.Add(new CoreChartDataManager.DBSqlTableEntry
                    {
                        defId = id,
                        template = entry.Show(reader.GetString(1)),
                        data = line.Length > 0 ? entry.ShowRow(line, id) : "",
                    });
                }
                catch (FormatException exception)
                {
                    Dbg.LogException(exception);
                    LogError($"The row of {id} in {ChartName} is damaged and left out");
                }
            }
        }
        catch (Exception exception) when (exception is SqliteException or FormatException)
        {
            Dbg.LogException(exception);
            LogError($"The rows of {ChartName} cannot be read");
        }
        return rows;
    }

    private void LogError(string text) => Dbg.LogError($"#ChartData# [{(this.Exists() ? Name : ChartName)}] {text}", this);
}
