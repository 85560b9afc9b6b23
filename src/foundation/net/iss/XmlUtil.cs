using System.Globalization;
using System.Xml;
using System.Xml.XPath;

namespace Iss.Util;

/// <summary>Reads values from received XML. A missing node or an invalid path gives an empty result.</summary>
public static class XmlUtil
{
    private static readonly XmlReaderSettings _closed = new() { DtdProcessing = DtdProcessing.Prohibit, XmlResolver = null };

    /// <summary>Loads nothing that the text refers to, such as external files.</summary>
    /// <exception cref="XmlException">The text is no XML.</exception>
    public static XmlDocument Parse(string text)
    {
        var document = new XmlDocument { XmlResolver = null };
        using var reader = XmlReader.Create(new StringReader(text), _closed);
        document.Load(reader);
        return document;
    }

    public static XmlNode? GetSingleNode(XmlNode node, string path)
    {
        try
        {
            return node.SelectSingleNode(path);
        }
        catch (XPathException)
        {
            return null;
        }
    }

    public static string GetString(XmlNode node, string path) => GetSingleNode(node, path)?.InnerText ?? "";

    /// <summary>The whole number in a node; -1 if the node is missing.</summary>
    public static int GetInt(XmlNode node, string path) =>
        GetSingleNode(node, path) is { } found ? int.Parse(found.InnerText, CultureInfo.InvariantCulture) : -1;
}
