export interface HttpBridge {
  nativePromise(plugin: string, method: string, options?: unknown): Promise<unknown>;
}

/**
 * What the web view sends goes through the bridge's HTTP plug-in, which takes an answer without
 * data (the JSON text "null", or a text in an unknown encoding) for none at all: a change that was
 * made would be reported as failed.
 */
export function keepAnswersWithoutData(bridge: HttpBridge): void {
  const call = bridge.nativePromise.bind(bridge);
  bridge.nativePromise = async (plugin, method, options) => {
    const answer = await call(plugin, method, options);
    if (plugin !== 'CapacitorHttp') return answer;
    const { data = '', ...rest } = answer as { data?: unknown };
    return { ...rest, data: data ?? 'null' };
  };
}
