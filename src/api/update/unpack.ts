/** Returns the pictures and animations of an archive by their paths. Throws if any file is damaged. */
export async function unpack(archive: Blob): Promise<Map<string, Blob>> {
  const bytes = await archive.arrayBuffer()
  const worker = new Worker(new URL('./unpack.worker.ts', import.meta.url), { type: 'module' })
  try {
    return await new Promise((done, fail) => {
      worker.onmessage = ({ data }) => done(data)
      worker.onerror = (event) => {
        event.preventDefault()
        fail(new Error(event.message))
      }
      worker.postMessage(bytes, [bytes])
    })
  } finally {
    worker.terminate()
  }
}
