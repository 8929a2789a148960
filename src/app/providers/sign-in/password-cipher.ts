import { Injectable, inject } from '@angular/core';
import { gcm } from '@noble/ciphers/aes.js';
import { bytesToHex, hexToBytes, randomBytes } from '@noble/ciphers/utils.js';

import { PHONE } from '../../phone/phone';

const KEY = 'loginDataKey';
const MARK = 'odv1:';
const NONCE_BYTES = 12;

/** Protects stored passwords with a key that only the phone's key store holds. */
@Injectable({ providedIn: 'root' })
export class PasswordCipher {
  private readonly secureStore = inject(PHONE).secureStore;
  private key: Uint8Array | undefined;
  private made: Promise<Uint8Array> | undefined;

  /** A key that the phone has lost or can't read any more is replaced, by one for all who ask. */
  async protect(text: string): Promise<string> {
    const stored = await this.readKey().catch(() => undefined);
    const key = stored ?? (await (this.made ??= this.makeKey()));
    const nonce = randomBytes(NONCE_BYTES);
    const cipher = gcm(key, nonce);
    const sealed = cipher.encrypt(new TextEncoder().encode(text));
    return MARK + bytesToHex(nonce) + bytesToHex(sealed);
  }

  /** A text without the mark was stored before there was a key. Rejects when the key is lost. */
  async reveal(stored: string): Promise<string> {
    if (!stored.startsWith(MARK)) return stored;
    const key = await this.readKey();
    if (!key) throw new Error('The key is lost.');
    const bytes = hexToBytes(stored.slice(MARK.length));
    const cipher = gcm(key, bytes.subarray(0, NONCE_BYTES));
    return new TextDecoder().decode(cipher.decrypt(bytes.subarray(NONCE_BYTES)));
  }

  private async readKey(): Promise<Uint8Array | undefined> {
    if (this.key) return this.key;
    const stored = await this.secureStore.get(KEY);
    return (this.key = stored ? hexToBytes(stored) : undefined);
  }

  private async makeKey(): Promise<Uint8Array> {
    const key = randomBytes(32);
    try {
      await this.secureStore.set(KEY, bytesToHex(key));
    } catch (failure) {
      this.made = undefined;
      throw failure;
    }
    return (this.key = key);
  }
}
