/// <summary>How the server treats a new value of a user variable.</summary>
public enum UserVarType
{
    /// <summary>Any value replaces the old one.</summary>
    Any = 0,

    /// <summary>The value never falls.</summary>
    Counter = 1,

    /// <summary>A record: only a higher value replaces the old one.</summary>
    Highest = 2,

    /// <summary>A record: only a lower value replaces the old one.</summary>
    Lowest = 3,

    /// <summary>The value is 0 or 1.</summary>
    Bit = 4,

    /// <summary>The value is 0 or 1, and a 1 stays.</summary>
    BitOnOnly = 5,
}
