using Tovari.Engine;

namespace Tovari;

/// <summary>The player's friends, as the server last told them. Without a server there are none.</summary>
public class FriendCache
{
    public static FriendCache Instance => World.Current.State<FriendCache>();

    public List<FriendInfo> Elements { get; } = [];

    public void Clear() => Elements.Clear();

    public bool FriendIsEmpty()
        => GameEnvironment.GetGameLogicComponent()?.UseNetwork() == true ? throw new NotImplementedException() : true;
}
