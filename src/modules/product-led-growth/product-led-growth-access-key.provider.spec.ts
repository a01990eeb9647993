import { ProductLedGrowthAccessKeyProvider } from './product-led-growth-access-key.provider';

describe('the records of the access control demonstration', () => {
  const provider = new ProductLedGrowthAccessKeyProvider();

  it('are made anew for every call, so that a door opened in one is closed in the next', async () => {
    const [door] = await provider.getDevices();
    await provider.openDevice(door!);
    expect(door!.event).toBe('unlocked');
    expect((await provider.getDevices())[0]!.event).toBe('locked');
  });
});
