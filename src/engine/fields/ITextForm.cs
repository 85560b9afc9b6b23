using System.Diagnostics.CodeAnalysis;

namespace Tamsel.Engine;

/// <summary>For authored classes and structs that content can write as the text of one attribute.</summary>
public interface ITextForm<TSelf> where TSelf : ITextForm<TSelf>
{
    /// <summary>Describes the text, for the error message when it can't be read: "points in time, such as 0:0 0.5:1 1:0".</summary>
    static abstract string Spelling { get; }

    static abstract bool TryParse(string text, [MaybeNullWhen(false)] out TSelf value);
}
