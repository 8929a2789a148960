import { Media } from '@capacitor-community/media';
import { Capacitor } from '@capacitor/core';

import type { NativeKind, PhotoLibrary } from '../phone';
import { inTurn } from '../../in-turn';
import { PhoneExtras } from './phone-extras';

/** On Android an app may always write albums of its own; iOS asks the user first. */
export function nativePhotoLibrary(kind: NativeKind): PhotoLibrary {
  const mayUse = async (ask: boolean) =>
    kind === 'android' || (await PhoneExtras.photoAccess({ ask })).granted;
  // Two videos that find no album must not make two.
  const next = inTurn();

  return {
    testRead: async () => {
      if (!(await mayUse(false))) throw new Error('Permission to the photo library is missing.');
    },
    askAccess: () => mayUse(true),
    saveVideo: (address, album) =>
      next(async () => {
        let albumIdentifier = await findAlbum(album);
        if (!albumIdentifier) {
          await Media.createAlbum({ name: album });
          albumIdentifier = await findAlbum(album);
        }
        await Media.saveVideo({ path: toFileAddress(address), albumIdentifier });
      }),
  };
}

async function findAlbum(name: string): Promise<string | undefined> {
  const { albums } = await Media.getAlbums();
  return albums.find((album) => album.name === name)?.identifier;
}

/** Undoes the translation that lets the web view show a file. */
function toFileAddress(address: string): string {
  return address.replace(Capacitor.convertFileSrc('file://'), 'file://');
}
