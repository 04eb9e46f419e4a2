using Tovari.Engine;

namespace Tovari;

/// <summary>Creates and destroys the view of the current field: one scene object, made from a template.</summary>
internal sealed class FieldViewManager(GameLogicComponent session)
{
    public SceneObject? Root { get; private set; }

    public FieldComponent? View { get; private set; }

    /// <param name="isClearCaches">Whether to clear references to the view. False if the caller creates another view immediately.</param>
    public void Destroy(bool isClearCaches)
    {
        // Save first, so that the player keeps what he has built or won even if the next step fails.
        if (session.IsInitialized)
            session.ForceSaveAll();
        Scene.DestroyNow(Root);
        Root = null;
        session.ClearFloatingTexts();
        TouchSystem.WipeAllObservers(TouchPriority.GameField);
        if (isClearCaches)
            TouchSystem.FieldComponent = View = null;
        // Sounds of this field must not count towards the limits of the next one.
        SoundManager.SkipManager.ClearCounters();
        session.IsCreatedField = false;
    }

    public void CreateView(Player player)
    {
        Scene.DestroyNow(Root);
        Root = Resources2.LoadAndInstantiatePrefab(GameEnvironment.FieldPath);
        View = Root.GetComponent<FieldComponent>()
            ?? throw new InvalidDataException(GameEnvironment.FieldPath + " has no FieldComponent. Add one to its root object.");
        View.Initialize(player, session);
        TouchSystem.FieldComponent = View;
        Root.GetComponent<UnitBuilder>()?.Initialize();
        GameLogicComponent.Screens.AddTouchHandlers(Root);
    }
}
