import type { CameraRecord, DayGroup } from './camera-record';

/** The recordings of a page by their days, and which of them are chosen. */
export class RecordSelection {
  /** In the order in which they were chosen. */
  readonly selectedCameraRecs: CameraRecord[] = [];

  constructor(readonly timeBasedCameraRecords: readonly DayGroup[] = []) {}

  get hasRecords(): boolean {
    return this.timeBasedCameraRecords.some(({ records }) => records.length > 0);
  }

  /** The one way in which a recording is chosen or let go, so that nothing is counted twice. */
  changeSelectedRec(record: CameraRecord, group: DayGroup, isSelected: boolean): void {
    if (record.isSelected === isSelected) return;
    record.isSelected = isSelected;
    const chosen = this.selectedCameraRecs;
    if (isSelected) chosen.push(record);
    else chosen.splice(chosen.indexOf(record), 1);
    count(group);
  }

  changeSelectedGroup(group: DayGroup, isSelected: boolean): void {
    group.isSelected = isSelected;
    for (const record of group.records) this.changeSelectedRec(record, group, isSelected);
  }

  selectAll(isSelected: boolean): void {
    for (const group of this.timeBasedCameraRecords) this.changeSelectedGroup(group, isSelected);
  }

  /** A day that loses its last recording stays in the list. */
  remove(gone: readonly CameraRecord[]): void {
    for (const group of this.timeBasedCameraRecords) {
      const left = group.records.filter((record) => !gone.includes(record));
      if (left.length === group.records.length) continue;
      group.records = left;
      count(group);
    }
    const chosen = this.selectedCameraRecs;
    chosen.splice(0, Infinity, ...chosen.filter((record) => !gone.includes(record)));
  }
}

function count(group: DayGroup): void {
  group.recordsCount = group.records.length;
  group.selectedRecordsCount = group.records.filter(({ isSelected }) => isSelected).length;
  group.isSelected =
    group.selectedRecordsCount > 0 && group.selectedRecordsCount === group.recordsCount;
}
