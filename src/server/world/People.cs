namespace Tamsel.Server;

/// <summary>Everybody whom players can meet: those with accounts, and the residents of the levels.</summary>
[ServerPart]
internal sealed class People(Accounts accounts, WorldFacts facts, Players players)
{
    private readonly Dictionary<string, (string Level, ResidentFacts Resident)> _residents = facts.Levels
        .SelectMany(level => level.Value.Residents.Select((resident, i) => (Uuid: Resident.UuidOf(level.Key, i), Level: level.Key, Resident: resident)))
        .ToDictionary(found => found.Uuid, found => (found.Level, found.Resident));

    public bool IsResident(string uuid) => _residents.ContainsKey(uuid);

    /// <summary>None for somebody who does not exist.</summary>
    public string? NameOf(string uuid) => _residents.TryGetValue(uuid, out var found) ? found.Resident.Name : accounts.ByUuid(uuid)?.Name;

    public string? FindByName(string name)
    {
        name = name.Trim();
        foreach (var (uuid, found) in _residents)
        {
            if (found.Resident.Name.Equals(name, StringComparison.OrdinalIgnoreCase))
                return uuid;
        }
        return accounts.ByName(name)?.Uuid;
    }

    /// <summary>The level in which a resident lives or a player is; none for who is nowhere.</summary>
    public string? LevelOf(string uuid) => _residents.TryGetValue(uuid, out var found) ? found.Level : players.Find(uuid)?.Room?.LevelDefId;

    /// <summary>The creature that a resident is; none for players.</summary>
    public string? ResidentLook(string uuid) => _residents.TryGetValue(uuid, out var found) ? found.Resident.Look : null;
}
