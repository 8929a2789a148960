import type { Option } from '../../../providers/gateway/gateway-records';
import { AUTO, type Band, type Choice } from '../../../providers/gateway/wifi';

/** What each of the two radios has of its own. */
export interface RadioBand {
  readonly type: Band;
  /** None for a radio whose mode cannot be chosen. */
  readonly modes?: readonly Option[];
  readonly widths: readonly Option<number>[];
  /** Which of the gateway's lists of possible channels belongs to a width. */
  channelsAt(width: Choice): number;
  /** Offered until the gateway has told its own. */
  readonly channels: string;
  /** How the form says that the radio chooses its channel by itself. */
  readonly autoChannel: Choice;
  readonly refused: string;
}

export const RADIO_24: RadioBand = {
  type: '2.4G',
  modes: [
    { label: 'auto(b/g/n)', value: 'b,g,n' },
    { label: 'b', value: 'b' },
    { label: 'g', value: 'g' },
    { label: 'n', value: 'n' },
    { label: 'b/g', value: 'b,g' },
  ],
  widths: [
    { label: '20MHz', value: 0 },
    { label: '40MHz', value: 1 },
    { label: '20/40MHz', value: 2 },
  ],
  channelsAt: () => 0,
  channels: '1,2,3,4,5,6,7,8,9,10,11',
  autoChannel: AUTO,
  refused: 'Error in Saving the 2.4GHz Wi-Fi Details.Try again.',
};

export const RADIO_5: RadioBand = {
  type: '5G',
  widths: [
    { label: '20MHz', value: 0 },
    { label: '40MHz', value: 1 },
    { label: '80MHz', value: 2 },
  ],
  channelsAt: (width) => [1, 2].find((each) => each === Number(width)) ?? 0,
  channels:
    '36,40,44,48,52,56,60,64,100,104,108,112,116,120,124,128,132,136,140,144,149,153,157,161,165',
  autoChannel: 0,
  refused: 'Error in Saving the 5GHz Wi-Fi Details.Try again.',
};

/** These modes of 2.4 GHz know no wider channel than 20 MHz. */
export const NARROW_MODES: readonly Choice[] = ['b', 'g', 'b,g'];

export const POWERS: readonly Option<number>[] = [100, 75, 50, 25].map((value) => ({
  label: `${value}%`,
  value,
}));
