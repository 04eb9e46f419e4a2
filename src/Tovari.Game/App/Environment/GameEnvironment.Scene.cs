using Tovari.Engine;

namespace Tovari;

public static partial class GameEnvironment
{
    public static Camera? GetMainCamera() => Camera.Main;

    /// <summary>The view of the session's field; null without one.</summary>
    public static FieldComponent? GetFieldComponent() => throw new NotImplementedException();
}
