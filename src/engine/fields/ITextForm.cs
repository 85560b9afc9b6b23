using System.Diagnostics.CodeAnalysis;

namespace Tamsel.Engine;

/// <summary>An authored class or struct that content can write as the text of one attribute.</summary>
public interface ITextForm<TSelf> where TSelf : ITextForm<TSelf>
{
    /// <summary>How it is written, for the message when a text is refused: "points in time, such as 0:0 0.5:1 1:0".</summary>
    static abstract string Spelling { get; }

    static abstract bool TryParse(string text, [MaybeNullWhen(false)] out TSelf value);
}
