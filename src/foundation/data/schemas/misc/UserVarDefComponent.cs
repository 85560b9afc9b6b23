/// <summary>A value that the server stores for each player, such as a counter or a record.</summary>
[ChartComponent("UserVar")]
public class UserVarDefComponent : DefComponent
{
    [ChartEnum] public UserVarType type;
    [ChartBool] public bool clientAllowedToSet;
    [ChartBool] public bool allowMultiples;
    [ChartInt] public int defaultValue;
}
