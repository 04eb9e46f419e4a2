/*
 * Gives the exceptions derived from it a common type to catch. The constructors only forward their
 * arguments to Exception.
 */
using System.Runtime.Serialization;

namespace Tovari;

/// <summary>Base class of <see cref="VokCommonException"/> and <see cref="VokServiceException"/>.</summary>
public class VokException : Exception
{
    public VokException()
    {
    }

    public VokException(string message) : base(message)
    {
    }

    public VokException(string message, Exception innerException) : base(message, innerException)
    {
    }

#pragma warning disable SYSLIB0051 // The serialization of exceptions is obsolete in .NET, but still supported here.
    /// <summary>
    /// Restores the standard exception state; a derived class reads its own entries afterwards, as
    /// VokCommonException does with IsLogout.
    /// </summary>
    protected VokException(SerializationInfo info, StreamingContext context) : base(info, context)
    {
    }
#pragma warning restore SYSLIB0051
}
