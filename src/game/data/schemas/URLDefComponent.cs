/// <summary>One address for each server tier.</summary>
public partial class URLDefComponent : DefComponent
{
    public string dev = "";
    public string stage = "";
    public string prod = "";
}
