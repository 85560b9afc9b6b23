// Messages of the greenhouse. Requests begin with "SanctuaryGreenhouseClient", and SanctuaryGreenHouse answers them.

/// <summary>The player has gone into the greenhouse or out of it.</summary>
public class SanctuaryGreenhouseClient_Entered(bool entered) : Message
{
    public readonly bool entered = entered;
}

/// <summary>The player has gone onto the island of the greenhouse or has left it.</summary>
public class SanctuaryGreenhouseClient_IslandEntered(bool entered) : Message
{
    public readonly bool entered = entered;
}

/// <summary>The player wants to plant a seed.</summary>
public class SanctuaryGreenhouseClient_Plant(SanctuaryGreenHouseBox.EType type, int boxIndex, int plotIndex, string seedDefId) : Message
{
    public readonly SanctuaryGreenHouseBox.EType type = type;
    public readonly int boxIndex = boxIndex, plotIndex = plotIndex;
    public readonly string seedDefId = seedDefId;
}

/// <summary>The player waters all plants.</summary>
public class SanctuaryGreenhouseClient_Water : Message;

/// <summary>The player wants larger beds.</summary>
public class SanctuaryGreenhouseClient_Upgrade : Message;

/// <summary>The player has picked a ripe plant.</summary>
public class SanctuaryGreenhouseClient_SaplingMatured(SanctuaryGreenHouseBox.EType type, int boxIndex, int plotIndex) : Message
{
    public readonly SanctuaryGreenHouseBox.EType type = type;
    public readonly int boxIndex = boxIndex, plotIndex = plotIndex;
}

public class SanctuaryGreenhouseTempServer_Plant(SanctuaryGreenHouseBox.EType type, int boxIndex, int plotIndex, string seedDefId) : Message
{
    public readonly SanctuaryGreenHouseBox.EType type = type;
    public readonly int boxIndex = boxIndex, plotIndex = plotIndex;
    public readonly string seedDefId = seedDefId;
}

public class SanctuaryGreenhouseTempServer_Water : Message;
public class SanctuaryGreenhouseTempServer_Upgrade : Message;
