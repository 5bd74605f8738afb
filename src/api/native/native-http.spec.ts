import { HttpRequest } from '@angular/common/http';
import { NativeHttp } from './native-http';

const phone = vi.hoisted(() => ({ request: vi.fn() }));
vi.mock('@capacitor/core', () => ({ CapacitorHttp: phone }));

const url = 'https://platform.example/api/notes';
const read = new HttpRequest('GET', url);

describe("the phone's own HTTP", () => {
  it.each([
    { what: 'JSON', data: { id: 1 }, body: { id: 1 } },
    { what: 'JSON that calls itself text', data: '{"id":1}', body: { id: 1 } },
    { what: 'a text', data: 'Hello', body: 'Hello' },
    { what: 'nothing', data: '', body: null },
  ])('returns $what, also from a rejected request', async ({ data, body }) => {
    phone.request.mockResolvedValue({ status: 200, headers: { 'X-Trace': 'a' }, url, data });
    const response = await new NativeHttp().send(read);
    expect(response.body).toEqual(body);
    expect(response.headers.get('x-trace')).toBe('a');

    phone.request.mockResolvedValue({ status: 404, headers: {}, url, data });
    await expect(new NativeHttp().send(read)).rejects.toMatchObject({ status: 404, error: body });
  });

  it('fails if a proxy sends a page', async () => {
    phone.request.mockResolvedValue({ status: 200, headers: {}, url, data: ' <html>Welcome' });
    await expect(new NativeHttp().send(read)).rejects.toMatchObject({ error: ' <html>Welcome' });
  });

  it('fails without a connection like a browser', async () => {
    phone.request.mockRejectedValue(new Error('The Internet connection appears to be offline.'));
    await expect(new NativeHttp().send(read)).rejects.toMatchObject({ status: 0 });
  });

  it('sends a body only if the method allows one', async () => {
    phone.request.mockResolvedValue({ status: 200, headers: {}, url, data: '' });
    await new NativeHttp().send(read);
    expect(phone.request.mock.lastCall?.[0]).not.toHaveProperty('data');
    await new NativeHttp().send(new HttpRequest('POST', url, { text: 'No onions' }));
    expect(phone.request.mock.lastCall?.[0]).toMatchObject({
      headers: { 'Content-Type': 'application/json' },
      data: { text: 'No onions' },
    });
  });
});
