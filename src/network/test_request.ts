/** Replaces `XMLHttpRequest`, which Node doesn't have, with the parts that the app uses. */
export class TestRequest {
  status = 0
  responseText = ''
  onload?: () => void
  onerror?: () => void
  onabort?: () => void
  readonly upload = {}

  private _method = ''
  private _url = ''
  private readonly _headers = new Headers()
  private _date = ''
  private readonly _end = new AbortController()

  open(method: string, url: string) {
    this._method = method
    this._url = url
  }

  setRequestHeader(name: string, value: string) {
    this._headers.set(name, value)
  }

  async send(body: BodyInit | null) {
    const { _method: method, _headers: headers, _end: end } = this
    try {
      const answer = await fetch(this._url, { method, headers, body, signal: end.signal })
      this.responseText = await answer.text()
      this._date = answer.headers.get('Date') ?? ''
      // Set only after the body has been read: if that breaks off, the status stays 0.
      this.status = answer.status
    } catch {
      // `fetch` rejects for an abort as well as for a broken connection; the signal tells them
      // apart.
      return end.signal.aborted ? this.onabort?.() : this.onerror?.()
    }
    // Outside the `try`, so that an error thrown by the handler doesn't also call `onerror`. HTTP
    // error statuses end here too, as `fetch` doesn't reject for them.
    this.onload?.()
  }

  abort() {
    this._end.abort()
  }

  getAllResponseHeaders() {
    return `date: ${this._date}\r\n`
  }
}
