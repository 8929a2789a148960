import { readText } from '../../providers/transport/answer';

/** How long ago a day was, in the order in which the groups show. */
export enum RecordGroup {
  TODAY,
  YESTERDAY,
  THIS_WEEK,
  LASTWEEK,
  TWOWEEKSAGO,
  THREEWEEKSAGO,
  OLDER,
}

/** One recording, as the page keeps it. */
export interface CameraRecord {
  /** The camera's identifier, "/" and the file's name. */
  fileID: string;
  url: string;
  thumbNailUrl: string | undefined;
  /** Seconds since 1970. */
  timestamp: string;
  timeZone: string;
  fileName: string;
  grName: RecordGroup;
  isSelected: boolean;
}

export interface DayGroup {
  grName: RecordGroup;
  label: string;
  records: CameraRecord[];
  isSelected: boolean;
  recordsCount: number;
  selectedRecordsCount: number;
}

/** Each group with the last of its days, counted back from today. */
const GROUPS: readonly { grName: RecordGroup; label: string; lastDay: number }[] = [
  { grName: RecordGroup.TODAY, label: 'Today', lastDay: 0 },
  { grName: RecordGroup.YESTERDAY, label: 'Yesterday', lastDay: 1 },
  { grName: RecordGroup.THIS_WEEK, label: '2 Days Ago', lastDay: 6 },
  { grName: RecordGroup.LASTWEEK, label: '7 Days Ago', lastDay: 13 },
  { grName: RecordGroup.TWOWEEKSAGO, label: '14 Days Ago', lastDay: 20 },
  { grName: RecordGroup.THREEWEEKSAGO, label: '21 Days Ago', lastDay: 28 },
  { grName: RecordGroup.OLDER, label: 'Older', lastDay: Infinity },
];

const _MS_PER_DAY = 1000 * 60 * 60 * 24;

/** What the remote server tells of a recording. Some servers write the address in capitals. */
export type ListedRecord = Partial<
  Record<
    'fileID' | 'url' | 'URL' | 'thumbNailUrl' | 'timestamp' | 'timeZone' | 'fileName',
    string | number | null
  >
>;

export function toCameraRecord(listed: ListedRecord, now: Date): CameraRecord {
  const text = (value: unknown) => readText(value) ?? '';
  const timestamp = text(listed.timestamp);
  return {
    fileID: text(listed.fileID),
    url: text(listed.url) || text(listed.URL),
    thumbNailUrl: text(listed.thumbNailUrl) || undefined,
    timestamp,
    timeZone: text(listed.timeZone),
    fileName: text(listed.fileName),
    grName: groupOf(getNoOfDaysDiffFromCurDate(timestamp, now)),
    isSelected: false,
  };
}

/** Dates in the phone's zone, not spans of 24 hours: NaN for a timestamp that is no number. */
export function getNoOfDaysDiffFromCurDate(timestamp: string, now: Date): number {
  const day = (date: Date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate());
  const recorded = new Date(timestamp.trim() === '' ? NaN : Number(timestamp) * 1000);
  return Math.floor((day(now) - day(recorded)) / _MS_PER_DAY);
}

/** A recording from the future, by a clock that runs ahead, is "Older" too. */
function groupOf(days: number): RecordGroup {
  const group = days >= 0 && GROUPS.find(({ lastDay }) => days <= lastDay);
  return group ? group.grName : RecordGroup.OLDER;
}

export function createDayGroupedRecords(all: readonly CameraRecord[]): DayGroup[] {
  return GROUPS.map(({ grName, label }): DayGroup => {
    const records = all.filter((record) => record.grName === grName);
    return {
      grName,
      label,
      records,
      isSelected: false,
      recordsCount: records.length,
      selectedRecordsCount: 0,
    };
  }).filter(({ records }) => records.length > 0);
}
