#include "client/fixtures/ClientTest.h"
#include "client/login/PlayerPrefsLoader.h"
#include "definitions/Configuration.h"
#include "foundation/PreciseDateTime.h"
#include "machine/TcpServer.h"
#include "machine/fixtures/TempFolder.h"
#include "protocol/Form.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::Not;

// All messages from the connection to the menu.
constexpr const char* LoginMessages =
    ">ProtoIdentityDtoC2F >AuthRequest <AuthResponse >DefsRequest <DefsResponse >JoinRoomRequest "
    "<JoinRoomResponse >GetProfileRequest <GetProfileResponse >GetScheduleLocationC2S";

class LoginTest : public ClientTest {
 protected:
  void Refuse(LoginResultTypeCode status) {
    _server.On<AuthRequest>(
        [this, status](const AuthRequest&) { _server.Send(With(&AuthResponse::Status, status)); });
  }
};

TEST_F(LoginTest, ReachesTheMenu) {
  const TestLog log;
  _headless.Connect();
  Run(1s);
  EXPECT_EQ(_headless.TakeStates(), "WaitForConnect Connected Authenticated RoomJoined");
  EXPECT_EQ(_server.TakeMessages(), LoginMessages);
  EXPECT_EQ(_server.LastPacketId, 7);
  EXPECT_EQ(_client.User.UserId, 7);
  EXPECT_THAT(log.Lines(), Not(Contains(HasSubstr("a device"))));
}

// What the room's screen shows isn't loaded yet.
TEST_F(LoginTest, IgnoresARoomThatItHasntAskedFor) {
  _server.On<DefsRequest>([this](const DefsRequest&) { _server.Send(JoinRoomResponse()); });
  _headless.Connect();
  Run(1s);
  EXPECT_EQ(_headless.TakeStates(), "WaitForConnect Connected");
}

TEST_F(LoginTest, ReportsARefusedLogin) {
  Refuse(LoginResultTypeCode::Ban);
  _headless.Connect();
  Run(1s);
  EXPECT_EQ(_headless.TakeStates(), "WaitForConnect Connected Disconnected AUTH_ERROR");
  EXPECT_THAT(_server.TakeMessages(), Not(HasSubstr("DefsRequest")));

  _server.On<AuthRequest>([this](const AuthRequest&) { _server.Send(WrongVersionResponse()); });
  _headless.Connect();
  Run(1s);
  EXPECT_EQ(_headless.TakeStates(), "WaitForConnect Connected Disconnected APP_IS_OUTDATED_ERROR");
}

TEST_F(LoginTest, ReportsAMissingServer) {
  MemoryNetwork nothing;
  HeadlessClient lost(_clock, nothing.MakeClient);
  lost.Connect();
  nothing.Run();
  lost.Stage.RunFrame(20ms);
  EXPECT_EQ(lost.TakeStates(), "WaitForConnect Disconnected SERVER_NOT_FOUND Disconnected");

  HeadlessClient misled(_clock, &TcpClient::Make);
  ClientConfig config;
  config.DefaultHost = ConfigHost{.Ip = "localhost", .Port = 1};
  GlobalConfiguration::SetClient(config);
  misled.Client.StateMachine.SetState(GameState::WaitForConnect);
  EXPECT_EQ(misled.TakeStates(), "Disconnected SERVER_NOT_FOUND Disconnected Disconnected");
}

// Loses the connection at each moment between the start and the menu.
TEST_F(LoginTest, ReportsALostConnectionOnceAndCanStartAgain) {
  for (TimeSpan moment = 20ms; moment < 400ms; moment += 20ms) {
    _headless.Connect();
    Run(moment);
    _headless.TakeStates();
    _server.Disconnect();
    Run(1s);
    EXPECT_EQ(_headless.TakeStates(), "Disconnected DISCONNECTED_FROM_SERVER") << ToText(moment);
    _client.Rooms.RoomExit();
  }
}

TEST_F(LoginTest, DisconnectsOnInvalidData) {
  LogIn();
  _server.SendText(std::string(20, '\0'));
  _server.SendText(std::string(20, '\0'));
  Run(1s);
  EXPECT_EQ(_headless.TakeStates(), "Disconnected SERVER_NOT_FOUND Disconnected");
  EXPECT_FALSE(_client.Link.IsConnected());
}

TEST_F(LoginTest, IgnoresTheEndOfAnEarlierConnection) {
  LogIn();
  _server.Disconnect();
  _network.Run();  // the client learns of it in its next frame
  _client.Link.TryConnectToServer({"127.0.0.1", 1});
  Run(1s);
  EXPECT_EQ(_headless.TakeStates(), "Connected RoomExited RoomExited RoomJoined");
  EXPECT_EQ(_server.LastPacketId, 7);
}

struct TestSignIn final : ISignInClient {
  std::optional<Account> Present;
  void SignIn(std::function<void(const Account&)> succeeded,
              std::function<void(const std::string&)> failed) override {
    if (Present) return succeeded(*Present);
    failed("Cancelled");
  }
};

TEST_F(LoginTest, CanUseTheDevicesAccount) {
  struct Case {
    MachineKind System;
    std::optional<ISignInClient::Account> Account;
    std::string Heard;
  };
  const Case cases[] = {
      {MachineKind::Android, {{"Ada", "7", "9f3c"}}, "SocialGoogle 9f3c"},
      {MachineKind::Android, {{"Ada", "7", ""}}, "CannotGetToken"},
      {MachineKind::Linux, {{"Ada", "7", "9f3c"}}, "WrongPlatform"},
      {MachineKind::Android, {}, "Cancelled"},
  };
  LogIn();
  std::string heard;
  _server.On<AuthRequest>(
      [&](const AuthRequest& request) { heard = NameOf(request.AuthType) + " " + request.Token; });
  for (const Case& each : cases) {
    const TestLog log;
    TestMachine machine("a device");
    machine.System = each.System;
    TestSignIn signIn;
    signIn.Present = each.Account;
    AuthenticationManager authentication(_client.Api, machine, signIn);
    const Disposable watching =
        authentication.AuthFailed.Subscribe([&](const std::string& error) { heard = error; });
    authentication.Authenticate(AuthType::SocialGoogle);
    Run(20ms);
    EXPECT_EQ(heard, each.Heard);
    EXPECT_THAT(log.Lines(), Not(Contains(HasSubstr("9f3c"))));
  }
}

TEST(Login, WorksOverTheRealNetwork) {
  const PreciseDateTime clock;
  ScriptedServer server(&TcpServer::Make);
  HeadlessClient test(clock, &TcpClient::Make, server.Port());
  bool isInMenu = false;  // where the client asks for the schedule
  server.On<GetScheduleLocationC2S>([&](const auto&) { isInMenu = true; });
  test.Connect();
  const DateTime end = clock.Now() + 10s;
  while (clock.Now() < end && !isInMenu) {
    server.Run(1ms);
    test.Stage.RunFrame(1ms);
  }
  EXPECT_EQ(server.TakeMessages(), LoginMessages);
}

TEST(PlayerPrefsLoader, KeepsTheTokenOutOfTheSettings) {
  const TempFolder folder;
  FileSettings settings(folder.Path() / "settings.json"), credentials(folder.Path() / "credentials.json");
  PlayerPrefsLoader loader(settings, credentials);
  EXPECT_TRUE(loader.IsSoundEnabled());
  loader.SaveAuthToken("secret");
  EXPECT_EQ(loader.AuthToken(), "secret");
  EXPECT_EQ(settings.FindString("AuthToken"), std::nullopt);
}

}  // namespace
}  // namespace kelpo
