public enum UserVarType { Any = 0, Counter = 1, Highest = 2, Lowest = 3, Bit = 4, BitOnOnly = 5 }

/// <summary>A value that the server stores for each player, such as a counter or a record.</summary>
[ChartComponent("UserVar")]
public class UserVarDefComponent : DefComponent
{
    [ChartEnum] public UserVarType type;
    [ChartBool] public bool clientAllowedToSet;
    [ChartBool] public bool allowMultiples;
    [ChartInt] public int defaultValue;
}
