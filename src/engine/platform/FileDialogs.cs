using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;

namespace Tamsel.Engine;

/// <param name="Folder">The folder that the dialog shows first.</param>
/// <param name="Name">The proposed file name; empty when the user chooses an existing file.</param>
/// <param name="Extension">Without the dot, such as "mp4".</param>
public sealed record FileQuestion(string Title, string Folder, string Name, string Extension);

/// <summary>Lets the user choose a file in the system's own dialog while the game continues.</summary>
public static unsafe class FileDialogs
{
    /// <summary>Answers instead of the user, for tests and scripted players. Null means "cancel".</summary>
    public static Func<FileQuestion, string?>? Answer { get; set; }

    /// <returns>The chosen path, or null if the user cancelled.</returns>
    /// <exception cref="PlatformNotSupportedException">The system has no such dialog.</exception>
    public static Task<string?> Save(string title, string folder, string name, string extension) =>
        Ask(SDL_FileDialogType.SDL_FILEDIALOG_SAVEFILE, new FileQuestion(title, folder, name, extension));

    /// <inheritdoc cref="Save"/>
    public static Task<string?> Open(string title, string folder, string extension) =>
        Ask(SDL_FileDialogType.SDL_FILEDIALOG_OPENFILE, new FileQuestion(title, folder, "", extension));

    private static Task<string?> Ask(SDL_FileDialogType type, FileQuestion question)
    {
        if (Answer is not null)
            return Task.FromResult(Answer(question));
        if (Screen.Window is null || GameLoop.Options.Offscreen)
        {
            Log.Warning($"Nobody can answer \"{question.Title}\" without a window: it counts as cancelled.");
            return Task.FromResult<string?>(null);
        }
        var dialog = new OpenDialog(question);
        var owner = GCHandle.Alloc(dialog);
        SDL3.SDL_ShowFileDialogWithProperties(type, &Answered, GCHandle.ToIntPtr(owner), dialog.Properties);
        return dialog.Chosen.Task;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Answered(nint owner, byte** paths, int filter)
    {
        // The system may call this on any thread. An empty list means that the user cancelled, a null pointer that the dialog failed.
        var handle = GCHandle.FromIntPtr(owner);
        var dialog = (OpenDialog)handle.Target!;
        handle.Free();
        if (paths is null)
            dialog.Chosen.TrySetException(new PlatformNotSupportedException($"No dialog for files could be shown: {SDL3.SDL_GetError()}"));
        else
            dialog.Chosen.TrySetResult(*paths is null ? null : WithExtension(Marshal.PtrToStringUTF8((nint)(*paths))!, dialog.Question.Extension));
        dialog.Free();
    }

    /// <summary>
    /// Adds the extension if it is missing: not every system's dialog appends it to a typed name. Such a dialog has not asked whether a file
    /// with the longer name may be replaced. So that one stays, and the new one gets a number.
    /// </summary>
    internal static string WithExtension(string path, string extension)
    {
        if (path.EndsWith("." + extension, StringComparison.OrdinalIgnoreCase))
            return path;
        string whole = $"{path}.{extension}";
        for (int number = 1; File.Exists(whole); number++)
            whole = $"{path}_{number}.{extension}";
        return whole;
    }

    /// <summary>An open dialog and the native memory that the system reads until the user answers.</summary>
    private sealed class OpenDialog
    {
        private readonly SDL_DialogFileFilter* _filter = (SDL_DialogFileFilter*)NativeMemory.Alloc((nuint)sizeof(SDL_DialogFileFilter));

        internal OpenDialog(FileQuestion question)
        {
            Question = question;
            *_filter = new SDL_DialogFileFilter
            {
                name = (byte*)Marshal.StringToCoTaskMemUTF8(question.Extension.ToUpperInvariant()),
                pattern = (byte*)Marshal.StringToCoTaskMemUTF8(question.Extension),
            };
            Properties = SDL3.SDL_CreateProperties();
            SDL3.SDL_SetStringProperty(Properties, SDL3.SDL_PROP_FILE_DIALOG_TITLE_STRING, question.Title);
            SDL3.SDL_SetStringProperty(Properties, SDL3.SDL_PROP_FILE_DIALOG_LOCATION_STRING, Path.Combine(question.Folder, question.Name));
            SDL3.SDL_SetPointerProperty(Properties, SDL3.SDL_PROP_FILE_DIALOG_WINDOW_POINTER, (nint)Screen.Window);
            SDL3.SDL_SetPointerProperty(Properties, SDL3.SDL_PROP_FILE_DIALOG_FILTERS_POINTER, (nint)_filter);
            SDL3.SDL_SetNumberProperty(Properties, SDL3.SDL_PROP_FILE_DIALOG_NFILTERS_NUMBER, 1);
        }

        internal FileQuestion Question { get; }
        internal SDL_PropertiesID Properties { get; }
        internal TaskCompletionSource<string?> Chosen { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);

        internal void Free()
        {
            Marshal.FreeCoTaskMem((nint)_filter->name);
            Marshal.FreeCoTaskMem((nint)_filter->pattern);
            NativeMemory.Free(_filter);
            SDL3.SDL_DestroyProperties(Properties);
        }
    }
}
