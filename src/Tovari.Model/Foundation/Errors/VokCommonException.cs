/*
 * Adds a logout flag and a default message to the base exception. Constructors without a message
 * parameter use the default one, and those without a flag leave IsLogout false. The flag is also
 * written to and read from serialized data.
 */
using System.Runtime.Serialization;

namespace Tovari;

/// <summary>An exception with a message for the player.</summary>
[Serializable]
public class VokCommonException : VokException
{
    private const string DefaultMessage = "通信に失敗しました。";

    public VokCommonException() : base(DefaultMessage)
    {
    }

    public VokCommonException(string message) : base(message)
    {
    }

    public VokCommonException(bool isLogout) : this(DefaultMessage, isLogout)
    {
    }

    public VokCommonException(string message, bool isLogout) : base(message) => IsLogout = isLogout;

    public VokCommonException(string message, Exception innerException) : base(message, innerException)
    {
    }

    /// <summary>Whether the session must end if a server request fails with this exception.</summary>
    public bool IsLogout { get; set; }

#pragma warning disable SYSLIB0051, CS0672 // The serialization of exceptions is obsolete in .NET, but still supported here.
    /// <summary>
    /// GetBoolean throws if the entry is missing, so the name must stay the same as in
    /// GetObjectData.
    /// </summary>
    protected VokCommonException(SerializationInfo info, StreamingContext context) : base(info, context)
        => IsLogout = info.GetBoolean("IsLogout");

    public override void GetObjectData(SerializationInfo info, StreamingContext context)
    {
        // The base call writes the message and the other standard entries, which the base
        // constructor needs when it reads the data back.
        base.GetObjectData(info, context);
        info.AddValue("IsLogout", IsLogout);
    }
#pragma warning restore SYSLIB0051, CS0672
}
