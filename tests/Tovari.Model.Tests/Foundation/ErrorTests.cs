/*
 * Sends an exception through Json.NET and back, checking that its fixed message and the
 * constructor's logout flag both survive.
 */
using Newtonsoft.Json;

namespace Tovari;

public class ErrorTests
{
    [Fact]
    public void A_serialized_error_keeps_its_message_and_logout_flag()
    {
        var stored = JsonConvert.SerializeObject(new VokCommonException(true));
        var restored = JsonConvert.DeserializeObject<VokCommonException>(stored)!;
        Assert.Equal(("通信に失敗しました。", true), (restored.Message, restored.IsLogout));
    }
}
