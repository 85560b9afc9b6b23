/*
 * Registers commands, runs what is typed, and completes and lists command names. Each way of
 * adding a command ends in the AddCommand overload that takes a MethodInfo, which accepts a method
 * only if parseFunctions covers its parameter types. ExecuteCommand relies on that: it splits the
 * text into commandArguments, finds the method by the first of them, parses the rest by parameter
 * type and calls the method. The list commandArguments is shared by all runs and is refilled by
 * each one.
 */
using System.Reflection;
using System.Runtime.InteropServices;
using System.Text;

namespace Kx.Debug;

public static partial class DebugConsole
{
    /// <summary>The marks around an argument that contains blanks: the first character opens it, the second one closes it.</summary>
    private static readonly string[] inputDelimiters = ["\"\"", "{}", "()", "[]"];

    private static readonly List<string> commandArguments = new(8);

    [NotYetUsed(Reason)]
    public static void AddCommand(string command, string description, string methodName, Type ownerType, object? instance)
    {
        // These checks run even while the console is off; only the last step, the other overload,
        // looks at IsOn. OfType contains DeclaredOnly, so the method must be declared in ownerType
        // itself, and its name must not be shared by overloads there, because GetMethod throws if
        // it is ambiguous.
        command = command?.Trim() ?? "";
        if (command.Length == 0)
            Dbg.LogError("Command name can't be empty!");
        else if (command.Contains(' '))
            Dbg.LogError("Command name can't contain whitespace: " + command);
        else if (_methods.ContainsKey(command))
            Dbg.LogError("Can't register two console commands with the same command string: " + command);
        else if (ownerType.GetMethod(methodName, OfType | BindingFlags.Static | BindingFlags.Instance) is not { } method)
            Dbg.LogError($"{methodName} does not exist in {ownerType.Name}");
        else
            AddCommand(command, description, method, instance);
    }

    [NotYetUsed(Reason)]
    public static void AddCommandInstance(string command, string description, string methodName, object instance) =>
        AddCommand(command, description, methodName, instance.GetType(), instance);

    [NotYetUsed(Reason)]
    public static void AddCommandStatic(string command, string description, string methodName, Type ownerType) =>
        AddCommand(command, description, methodName, ownerType, null);

    /// <summary>
    /// While the console is off the command is dropped, not remembered as AddDebugButtons does with
    /// objects. InitDebugConsole therefore sets IsOn before it looks for commands.
    /// </summary>
    public static void AddCommand(string command, string description, MethodInfo method, object? instance)
    {
        if (!IsOn)
            return;
        if (_methods.TryGetValue(command, out var present))
        {
            Dbg.LogError($"Can't add console command for method {method} because method {present.method.Name} "
                + $"has already been added with the command {command}");
            return;
        }
        // A single parameter type without a parser keeps the whole command out, without a message.
        // ExecuteCommand can then index parseFunctions without a check.
        Type[] parameters = [.. method.GetParameters().Select(static parameter => parameter.ParameterType)];
        if (!Array.TrueForAll(parameters, parseFunctions.ContainsKey))
            return;
        string signature = Signature(command, description, method, parameters);
        _methods[command] = new ConsoleMethodInfo(method, parameters, instance, signature, command, "", false);
        OnCommandAdded?.Invoke(_methods[command]);
    }

    [NotYetUsed(Reason)]
    public static void RemoveCommand(string command)
    {
        if (_methods.Remove(command, out var removed))
            OnCommandRemoved?.Invoke(removed);
    }

    /// <summary>
    /// For "help" this gives "help: Prints all commands -&gt;
    /// Kx.Debug.DebugConsole.LogAllCommands() : String". A void method gets no result part, an
    /// empty description no arrow.
    /// </summary>
    private static string Signature(string command, string description, MethodInfo method, Type[] parameters)
    {
        string about = description.Length > 0 ? description + " -> " : "";
        string result = method.ReturnType == typeof(void) ? "" : " : " + ReadableName(method.ReturnType);
        return $"{command}: {about}{method.DeclaringType?.FullName}.{method.Name}({string.Join(", ", parameters.Select(ReadableName))}){result}";
    }

    /// <summary>Runs what was typed. Arguments are separated by blanks; those that contain blanks stand in quotes or brackets.</summary>
    /// <returns>What the command answers, or what is wrong with the input.</returns>
    public static string ExecuteCommand(string command)
    {
        Split(command);
        if (!IsOn || commandArguments.Count == 0)
            return "";
        if (!_methods.TryGetValue(commandArguments[0], out var method))
            return $"There is no command \"{commandArguments[0]}\". \"help\" lists all.";
        // The first entry is the command itself, hence the - 1.
        if (method.parameterTypes.Length != commandArguments.Count - 1)
            return $"\"{method.command}\" takes {method.parameterTypes.Length} arguments, not {commandArguments.Count - 1}.\n{method.signature}";
        // All arguments are parsed before the call, so a command may itself run ExecuteCommand and
        // refill the shared list without harm to this run.
        object?[] arguments = new object?[method.parameterTypes.Length];
        for (int i = 0; i < arguments.Length; i++)
        {
            if (!parseFunctions[method.parameterTypes[i]](commandArguments[i + 1], out arguments[i]))
                return $"Couldn't parse {commandArguments[i + 1]} to {ReadableName(method.parameterTypes[i])}";
        }
        // Void methods, null results and failures that Call has logged all answer with an empty
        // text.
        return method.Call(arguments)?.ToString() ?? "";
    }

    /// <summary>
    /// Turns: give (1 2 3) "a b" into three entries: give, 1 2 3 and a b. Marks do not nest: the
    /// first closing character ends the argument. Without a closing one, the argument runs to the
    /// end of the text. An empty pair gives an empty argument.
    /// </summary>
    private static void Split(string command)
    {
        commandArguments.Clear();
        for (int i = 0; i < command.Length; i++)
        {
            if (command[i] == ' ')
                continue;
            int delimiter = IndexOfDelimiter(command[i]);
            int start = delimiter < 0 ? i : i + 1;
            int end = IndexOfChar(command, delimiter < 0 ? ' ' : inputDelimiters[delimiter][1], start);
            commandArguments.Add(command[start..end]);
            // The end is the closing mark or the blank, and the loop's own step then passes over
            // it.
            i = end;
        }
    }

    private static int IndexOfDelimiter(char c) => Array.FindIndex(inputDelimiters, pair => pair[0] == c);

    /// <summary>
    /// Answers the text's length if the character is missing, so that the last argument needs no
    /// blank behind it.
    /// </summary>
    private static int IndexOfChar(string command, char c, int startIndex) =>
        command.IndexOf(c, startIndex) is var at and >= 0 ? at : command.Length;

    /// <summary>Completes the beginning of a command as far as all commands that begin with it are the same.</summary>
    public static string Complete(string beginning)
    {
        // Finds matches whatever their case, though running a command needs the exact case.
        string[] matches = [.. _methods.Keys.Where(command => command.StartsWith(beginning, StringComparison.OrdinalIgnoreCase))];
        if (beginning.Length == 0 || matches.Length == 0)
            return beginning;
        // Shortens the first match until all matches begin with it: "help" and "hello" leave
        // "hel". The loop ends at the latest with an empty text, which begins everything.
        string common = matches[0];
        foreach (string match in matches)
        {
            while (!match.StartsWith(common, StringComparison.Ordinal))
                common = common[..^1];
        }
        // A single match gets a blank so that arguments can follow. If names differ in case, the
        // common part can be shorter than what was typed, and then the typed text stays.
        return matches.Length == 1 ? common + " " : common.Length > beginning.Length ? common : beginning;
    }

    [ConsoleCommand("help", "Prints all commands")]
    public static string LogAllCommands() =>
        string.Join('\n', _methods.Values.Select(static method => method.signature).Order(StringComparer.Ordinal));

    [ConsoleCommand("sysinfo", "Prints system information")]
    public static string LogSystemInfo()
    {
        var text = new StringBuilder();
        AppendSysInfoIfPresent(text, RuntimeInformation.OSDescription);
        AppendSysInfoIfPresent(text, $"{RuntimeInformation.ProcessArchitecture}");
        AppendSysInfoIfPresent(text, CorePlatformUtils.ModelName);
        AppendSysInfoIfPresent(text, Environment.ProcessorCount, " cores");
        // Shifting by 20 bits turns bytes into units of 1048576 bytes: 17179869184 becomes 16384.
        AppendSysInfoIfPresent(text, (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20), " MB memory");
        AppendSysInfoIfPresent(text, $"{Screen.Size.X:0}x{Screen.Size.Y:0}");
        return text.ToString().TrimEnd();
    }

    /// <summary>
    /// Leaves out "n/a" and empty texts; the overload for numbers leaves out 0 and less. Each entry
    /// ends with a blank, and LogSystemInfo trims the last one.
    /// </summary>
    private static void AppendSysInfoIfPresent(StringBuilder text, string info, string suffix = "")
    {
        if (info != "n/a" && info.Length > 0)
            text.Append(info).Append(suffix).Append(' ');
    }

    private static void AppendSysInfoIfPresent(StringBuilder text, int info, string suffix = "")
    {
        if (info > 0)
            text.Append(info).Append(suffix).Append(' ');
    }
}
