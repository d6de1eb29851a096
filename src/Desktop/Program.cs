Console.WriteLine("Pellorin");
