namespace Tamsel.Server;

/// <summary>Finds everybody whom players can meet: players, and the residents of the levels.</summary>
[ServerPart]
internal sealed class People(Accounts accounts, WorldFacts facts, Players players)
{
    private readonly Dictionary<string, (string Level, ResidentFacts Resident)> _residents = facts.Levels
        .SelectMany(level =>
            level.Value.Residents.Select(resident => (Uuid: Resident.UuidOf(level.Key, resident.Number), Level: level.Key, Resident: resident)))
        .ToDictionary(found => found.Uuid, found => (found.Level, found.Resident));

    public bool IsResident(string uuid) => _residents.ContainsKey(uuid);

    /// <summary>Returns null if nobody has the id.</summary>
    public string? NameOf(string uuid) => _residents.TryGetValue(uuid, out var found) ? found.Resident.Name : accounts.ByUuid(uuid)?.Name;

    /// <summary>Returns the id of whoever has the name; null if nobody has.</summary>
    public string? FindByName(string name)
    {
        name = PlayerText.Clean(name).Trim();
        if (name.Length > AccountRules.LongestName)
            return null;
        string key = AccountRules.NameKey(name);
        return accounts.ByName(key)?.Uuid
            ?? _residents.FirstOrDefault(entry => AccountRules.NameKey(entry.Value.Resident.Name) == key).Key;
    }

    /// <summary>The level in which a resident lives or a player is; null for players who are in no room.</summary>
    public string? LevelOf(string uuid) => _residents.TryGetValue(uuid, out var found) ? found.Level : players.Find(uuid)?.Room?.LevelDefId;

    /// <summary>Definitions of what a resident trades.</summary>
    public IReadOnlyList<string> GoodsOf(string uuid) => _residents.TryGetValue(uuid, out var found) ? found.Resident.Goods : [];

    /// <summary>The look of a resident; null for players. See <see cref="WorldFacts.Look"/>.</summary>
    public string? ResidentLook(string uuid) => _residents.TryGetValue(uuid, out var found) ? found.Resident.Look : null;
}
