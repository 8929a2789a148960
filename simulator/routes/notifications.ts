/*
 * Counts, pages through and deletes notifications, and keeps the phones registered for them.
 * Counting, listing and deleting share `about`, so the same query selects the same notifications
 * in all three.
 */
import type { HomeModel } from '../model.ts';
import { route } from '../route.ts';

/**
 * `start` counts from 1 and `end` is included: 11 and 20 become `slice(10, 20)`, ten entries.
 */
export const notificationRoutes = [
  route('R', 'GET', 'odm/notifications/count', ({ model }, { query }) => ({
    count: about(model, query).length,
  })),
  route('R', 'GET', 'odm/notifications', ({ model }, { query }) =>
    about(model, query).slice(
      Number(query.get('start') ?? 1) - 1,
      Number(query.get('end') ?? Infinity),
    ),
  ),
  // Deletes the listed ones or, without a list, all.
  route('R', 'PUT', 'odm/notifications', ({ model }, { query, json }) => {
    const ids = json['notificationID'];
    const gone = about(model, query).filter(
      ({ notificationID }) => !Array.isArray(ids) || ids.includes(notificationID.$oid),
    );
    // Compares the objects themselves, which works because `about` hands out the stored ones, not
    // copies.
    model.notifications = model.notifications.filter((one) => !gone.includes(one));
    return {};
  }),
  route('R', 'POST', 'odm/notifications/device/:phone', ({ model }, { params, json }) => {
    const { phone = '' } = params;
    // A request without a token signs the phone off.
    if (json['notificationToken']) model.phones[phone] = json;
    else delete model.phones[phone];
    return {};
  }),
];

/** Those about one device or rule when the query names it. */
function about({ notifications }: HomeModel, query: URLSearchParams) {
  const source = query.get('q');
  return source === null
    ? notifications
    : notifications.filter(({ endpointclientname }) => endpointclientname === source);
}
