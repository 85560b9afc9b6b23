/// <summary>A theme: a set of styles for images, labels and buttons.</summary>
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

    /// <summary>Finds a style by its id or, if there is none, by its name.</summary>
    private static T? Find<T>(List<T> styles, string id) where T : ThemeData =>
        styles.Find(style => style.Id == id) ?? styles.Find(style => style.Name == id);
}
