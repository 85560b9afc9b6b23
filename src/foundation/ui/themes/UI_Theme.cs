/// <summary>A set of looks for pictures, texts and buttons.</summary>
public class UI_Theme : Asset
{
    [Authored] private List<UI_ImageThemeData> _imageThemeData = [];
    [Authored] private List<UI_TextThemeData> _textThemeData = [];
    [Authored] private List<UI_ButtonThemeData> _buttonThemeData = [];

    public List<UI_ImageThemeData> ImageThemeData => _imageThemeData;
    public List<UI_TextThemeData> TextThemeData => _textThemeData;
    public List<UI_ButtonThemeData> ButtonThemeData => _buttonThemeData;

    public UI_ImageThemeData? GetImageThemeData(string inId) => Find(_imageThemeData, inId);
    public UI_TextThemeData? GetTextThemeData(string inId) => Find(_textThemeData, inId);
    public UI_ButtonThemeData? GetButtonThemeData(string inId) => Find(_buttonThemeData, inId);

    /// <summary>By id, else by name.</summary>
    private static T? Find<T>(List<T> looks, string id) where T : ThemeData =>
        looks.Find(look => look.Id == id) ?? looks.Find(look => look.Name == id);
}
