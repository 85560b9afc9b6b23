/// <summary>A pair of texts. Themes store the id and the name of a style in it.</summary>
[Authored]
public class StringTuple
{
    public string first = "";
    public string second = "";

    public StringTuple() { }

    public StringTuple(string inFirst, string inSecond)
    {
        first = inFirst;
        second = inSecond;
    }
}
