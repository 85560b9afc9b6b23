namespace Tamsel.Engine;

/// <summary>Gives access to the static members of <see cref="ITextForm{TSelf}"/>, for types that are only known at run time.</summary>
internal abstract class TextForm<T>
{
    internal abstract string Spelling { get; }
    internal abstract bool TryParse(string text, out T value);

    /// <summary>Null if the type has no text form.</summary>
    internal static TextForm<T>? Find()
    {
        bool hasForm = typeof(T).GetInterfaces().Any(type =>
            type.IsGenericType && type.GetGenericTypeDefinition() == typeof(ITextForm<>) && type.GenericTypeArguments[0] == typeof(T));
        return hasForm ? (TextForm<T>)Activator.CreateInstance(typeof(OwnTextForm<>).MakeGenericType(typeof(T)))! : null;
    }
}

internal sealed class OwnTextForm<T> : TextForm<T> where T : ITextForm<T>
{
    internal override string Spelling => T.Spelling;
    internal override bool TryParse(string text, out T value) => T.TryParse(text, out value!);
}
