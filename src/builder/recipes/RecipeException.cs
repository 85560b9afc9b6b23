using System.Xml;
using System.Xml.Linq;

namespace Tamsel.Builder;

/// <summary>A mistake in a recipe, with the place of the faulty element.</summary>
internal sealed class RecipeException(XElement at, string message) : FormatException(message)
{
    /// <summary>0 if nobody asked for lines when the recipe was read.</summary>
    internal int Line { get; } = ((IXmlLineInfo)at).LineNumber;

    /// <summary>The file with the mistake, which another recipe may have named. Empty if the reader of the recipe didn't note its file.</summary>
    internal string File { get; } = at.AncestorsAndSelf().Last().Annotation<string>() ?? "";
}
