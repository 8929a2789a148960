import type { Device } from '../../providers/devices/device';
import { device } from '../../testing/iot-module';
import { createDayGroupedRecords, toCameraRecord } from './camera-record';
import { attachDomain, cameraSource, escapeAddress, fileNameOf } from './record-source';

describe('recordings', () => {
  it('fall into groups by the dates of the phone, in the order of the server', () => {
    const now = new Date(2025, 2, 31, 0, 30);
    const at = (days: number, hour = 12) =>
      String(new Date(2025, 2, 31 - days, hour).getTime() / 1000);
    const timestamps = [
      ...[at(0, 0), at(1, 23), at(2), at(6), at(7), at(13), at(14), at(20), at(21), at(28)],
      ...[at(29), at(-1), 'soon', ''],
    ];
    const records = timestamps.map((timestamp) => toCameraRecord({ timestamp }, now));
    const groups = createDayGroupedRecords(records);
    expect(
      groups.map(({ label, records }) => [label, records.map((one) => one.timestamp)]),
    ).toEqual([
      ['Today', [at(0, 0)]],
      ['Yesterday', [at(1, 23)]],
      ['2 Days Ago', [at(2), at(6)]],
      ['7 Days Ago', [at(7), at(13)]],
      ['14 Days Ago', [at(14), at(20)]],
      ['21 Days Ago', [at(21), at(28)]],
      ['Older', [at(29), at(-1), 'soon', '']],
    ]);
  });

  it('come from the camera without its account in the address', () => {
    const camera: Device = device('camera', { Camera: [{ username: 'me', password: 'a#$&?' }] });
    expect(cameraSource('https://rec/a b.mp4', camera, '10.0.0.4:8443')).toEqual({
      address: 'https://10.0.0.4:8443/rec/a b.mp4',
      headers: { Authorization: `Basic ${btoa('me:a#$&?')}` },
    });
    expect(cameraSource('http://far/?next=https://x', camera, '10.0.0.4')).toEqual({
      address: 'http://far/?next=https://x',
    });
    expect(cameraSource('https://rec/a.mp4', camera, undefined)).toBeUndefined();
    expect(attachDomain('https://rec/a.jpg', undefined)).toBeUndefined();
  });

  it.each([
    ['https://x/a b#é', 'https://x/a%20b#%C3%A9'],
    ['https://x/a%2Fb%zz100%', 'https://x/a%2Fb%25zz100%25'],
    ['https://x/\ud800', 'https://x/%EF%BF%BD'],
  ])('are asked for at %s as %s', (address, escaped) => {
    expect(escapeAddress(address)).toBe(escaped);
  });

  it('are kept under a name that leads nowhere else', () => {
    const names = ['a.mp4', 'x/../b.mp4', '..\\c.mp4', 'd/', '..', '.', ''];
    expect(names.map(fileNameOf)).toEqual(['a.mp4', 'b.mp4', 'c.mp4', ...Array<undefined>(4)]);
  });
});
