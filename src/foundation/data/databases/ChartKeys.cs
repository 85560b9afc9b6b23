/// <summary>
/// Scrambles the rows of released databases, so that players don't come across future content by chance. This does not protect
/// secrets: every client has the keys.
/// </summary>
public class ChartKeys : Asset
{
    [Authored] private string _idKey = "";
    [Authored] private string _rowKey = "";

    /// <summary>Scrambles an id or a template's name.</summary>
    public string Hide(string text) => XorEncrypt(text.Length > 0, text, _idKey);
    public string Show(string text) => XorDecrypt(text.Length > 0, text, _idKey);

    /// <summary>Scrambles the line of a def. The def's id is part of the key.</summary>
    public string HideRow(string text, string defID) => XorEncrypt(true, text, _rowKey + defID);
    public string ShowRow(string text, string defID) => XorDecrypt(true, text, _rowKey + defID);

    public static string XorEncrypt(bool inUseEncryption, string inText, string inKey) =>
        inUseEncryption ? Convert.ToBase64String(Encoding.UTF8.GetBytes(XorEncryptOrDecrypt(inText, inKey))) : inText;

    public static string XorDecrypt(bool inUseEncryption, string inBase64Text, string inKey) =>
        inUseEncryption ? XorEncryptOrDecrypt(Encoding.UTF8.GetString(Convert.FromBase64String(inBase64Text)), inKey) : inBase64Text;

    public static string XorEncryptOrDecrypt(string inText, string inKey) => inKey.Length == 0 ? inText
        : string.Create(inText.Length, (inText, inKey), static (result, from) =>
        {
            for (int i = 0; i < result.Length; i++)
                result[i] = (char)(from.inText[i] ^ from.inKey[i % from.inKey.Length]);
        });
}
