using System.Diagnostics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Writes the stack trace of the last error or exception to a file.</summary>
public class ExceptionHandlerComponent : Component
{
    public const string FileName = "ExceptionLog.txt";

    /// <summary>The message of the last error or exception. It isn't written to the file.</summary>
    public string Output { get; private set; } = "";

    public string Stack { get; private set; } = "";

    /// <summary>The stack trace of the last error. If it has none, the stack trace of the call of <see cref="HandleLog"/>.</summary>
    public string SystemStackTrace { get; private set; } = "";

    public void HandleLog(string logString, string stackTrace, LogKind type)
    {
        if (type is LogKind.Error or LogKind.Exception)
            SetLogData(logString, stackTrace, stackTrace.Length > 0 ? stackTrace : new StackTrace(fNeedFileInfo: true).ToString(), type);
    }

    public void SetLogData(string logString, string stackTrace, string systemStackTrace, LogKind type)
    {
        if (type is not (LogKind.Error or LogKind.Exception))
            return;
        (Output, Stack, SystemStackTrace) = (logString, stackTrace, systemStackTrace);
        WriteLogFile();
    }

    public void WriteLogFile() => File.WriteAllText(FileUtils.GetFullFilename(FileName), SystemStackTrace + Environment.NewLine);

    protected override void OnEnable() => EngineLogHandler.Add(HandleLog);

    protected override void OnDisable() => EngineLogHandler.Remove(HandleLog);
}
