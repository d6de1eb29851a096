namespace Pellorin.Protocol;

// This part of the class sends random events to put the server under load, if the game rules request such a test.
public sealed partial class NetworkManager
{
    static int testEventCounter;

    async Task SendTestEventsPeriodicallyIfEnabled()
    {
        try
        {
            if (!_scriptEngine.EvaluateFormula("event_stress_test_enabled").AsBool)
                return;
            var interval = double.Parse(_scriptEngine.GetConstant("EVENT_STRESS_TEST_INTERVAL"));
            var maxCount = int.Parse(_scriptEngine.GetConstant("EVENT_STRESS_TEST_MAX_COUNT"));
            Qeltlogger.Log($"Event stress test is enabled with interval = {interval} and maxCount = {maxCount}");
            var random = new Random();
            while (!IsDestroyed)
            {
                // Wait for at least a moment. With an interval of 0, the loop would block the game.
                await Task.Delay(TimeSpan.FromSeconds(Math.Max(0.01, random.NextDouble() * interval)), App.Clock);
                for (var i = 0; i < random.Next(1, maxCount) && !IsDestroyed; i++)
                    Tell("OnStressTest", ("RandomString", Guid.NewGuid()), ("Number", testEventCounter++));
            }
        }
        catch (Exception error)
        {
            Qeltlogger.LogError($"SendTestEventsPeriodically failed: {error}");
        }
    }
}
