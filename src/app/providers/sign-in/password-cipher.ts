import { Injectable, inject } from '@angular/core';
import { gcm } from '@noble/ciphers/aes.js';
import { bytesToHex, hexToBytes, randomBytes } from '@noble/ciphers/utils.js';

import { PHONE } from '../../phone/phone';

const KEY = 'loginDataKey';
const MARK = 'odv1:';
const NONCE_BYTES = 12;

/** Protects stored passwords with a key that only the phone's key store holds. */
@Injectable()
export class PasswordCipher {
  private readonly secureStore = inject(PHONE).secureStore;
  private key: Promise<Uint8Array> | undefined;

  async protect(text: string): Promise<string> {
    const nonce = randomBytes(NONCE_BYTES);
    const cipher = gcm(await this.takeKey(), nonce);
    const sealed = cipher.encrypt(new TextEncoder().encode(text));
    return MARK + bytesToHex(nonce) + bytesToHex(sealed);
  }

  /** A text without the mark was stored before there was a key. Rejects when the key is lost. */
  async reveal(stored: string): Promise<string> {
    if (!stored.startsWith(MARK)) return stored;
    const bytes = hexToBytes(stored.slice(MARK.length));
    const cipher = gcm(await this.takeKey(), bytes.subarray(0, NONCE_BYTES));
    return new TextDecoder().decode(cipher.decrypt(bytes.subarray(NONCE_BYTES)));
  }

  private takeKey(): Promise<Uint8Array> {
    this.key ??= this.readOrMakeKey().catch((error: unknown) => {
      this.key = undefined;
      throw error;
    });
    return this.key;
  }

  private async readOrMakeKey(): Promise<Uint8Array> {
    const stored = await this.secureStore.get(KEY);
    if (stored) return hexToBytes(stored);
    const key = randomBytes(32);
    await this.secureStore.set(KEY, bytesToHex(key));
    return key;
  }
}
