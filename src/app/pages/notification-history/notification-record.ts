import { type JsonRecord, asRecord, readText } from '../../providers/transport/answer';

/** One notification, as the remote server keeps it. */
export interface NotificationRecord {
  /** undefined for one that nobody can name, and so delete. */
  id: string | undefined;
  name: string | undefined;
  message: string | undefined;
  deviceType: string | undefined;
  /** Seconds since 1970. */
  timestamp: string | undefined;
  timeZone: string | undefined;
}

export function readNotification(record: JsonRecord): NotificationRecord {
  return {
    id: readText(asRecord(record['notificationID'])['$oid']) || undefined,
    name: readText(record['name']),
    message: readText(record['message']),
    deviceType: readText(record['deviceType']),
    timestamp: readText(record['timestamp']),
    timeZone: readText(record['timeZone']),
  };
}
