namespace Tovari;

/// <summary>While one of these is held, the field lies in the background.</summary>
public partial class BackgroundMode : IDisposable
{
    public static bool IsEnabled => !GUIStackableView.IsWindowStackEmpty;

    public void Dispose() => throw new NotImplementedException();
}
