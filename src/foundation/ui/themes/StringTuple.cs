/// <summary>Two texts that belong together; in a theme, an entry's id and its name.</summary>
[Authored]
public class StringTuple
{
    public string first = "";
    public string second = "";

    public StringTuple() { }

    public StringTuple(string inFirst, string inSecond) => (first, second) = (inFirst, inSecond);
}
