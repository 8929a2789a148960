import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { NEVER, type Observable } from 'rxjs';

import type { CapabilityName, Device, DeviceType } from '../providers/devices/device';
import { NotificationProvider } from '../providers/live-events/notification.provider';
import { LoginDataProvider } from '../providers/login-data.provider';

const MODULE = 'http://192.168.1.1:7580/';

/** For tests: the smart-home services, signed in to an IoT module whose answers the test gives. */
export function provideIotModule() {
  return [
    provideHttpClient(),
    provideHttpClientTesting(),
    { provide: NotificationProvider, useValue: { deviceNotification: NEVER } },
    {
      provide: LoginDataProvider,
      useFactory: () => Object.assign(new LoginDataProvider(), { ontIP: '192.168.1.1' }),
    },
  ];
}

/** Starts a request, answers it, and gives what came of it. */
export function read<Answer>(request: Observable<Answer>, answer: unknown): Answer | 'failed' {
  let result: Answer | 'failed' = 'failed';
  request.subscribe({ next: (value) => (result = value), error: () => undefined });
  const text = typeof answer === 'string' ? answer : JSON.stringify(answer);
  TestBed.inject(HttpTestingController)
    .expectOne(() => true)
    .flush(text);
  return result;
}

/**
 * The requests that have left since the last call, as "POST odm/smartdevices/1 {…}". Changes are
 * answered, and those that waited for them follow.
 */
export function sentRequests(): string[] {
  const sent = TestBed.inject(HttpTestingController).match(() => true);
  const texts = sent.map(({ request }) => {
    const path = request.url.replace(MODULE, '');
    const body = typeof request.body === 'string' ? [request.body] : [];
    return [request.method, path, ...body].join(' ');
  });
  const changes = sent.filter(({ request, cancelled }) => request.method !== 'GET' && !cancelled);
  for (const change of changes) change.flush('{}');
  return changes.length ? [...texts, ...sentRequests()] : texts;
}

/** A healthy device; each instance under a capability's name stands for one of its entries. */
export function device(
  deviceType: DeviceType,
  capability: Partial<Record<CapabilityName, object[]>> = {},
  more: Partial<Device> = {},
): Device {
  const capabilities = Object.entries(capability).flatMap(([name, instances]) =>
    instances.map(() => name as CapabilityName),
  );
  return {
    endpointclientname: deviceType,
    name: `My ${deviceType}`,
    deviceType,
    status: 'online',
    errorCode: 0,
    capabilityInfo: capabilities.length === 0 ? 'none' : 'single',
    capabilities,
    capability: structuredClone(capability),
    ...more,
  };
}

export const THERMOSTAT = {
  IPSOTemperature: [{ sensorValue: 19.5, units: 'Cel' }],
  IPSOSetPoint: [
    { setPointValue: 21, units: 'Cel', applicationType: 'heat' },
    { setPointValue: 25, units: 'Cel', applicationType: 'cool' },
  ],
  ClimateControl: [{ controlMode: 'HEAT' }],
};
