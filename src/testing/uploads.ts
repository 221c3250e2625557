/** A stand-in for the part of `XMLHttpRequest` that the app uses for uploads. It sends them with Node's `fetch`. */
export class UploadRequest {
  status = 0
  responseText = ''
  upload: { onprogress?: () => void } = {}
  onload?: () => void
  onloadend?: () => void
  private controller = new AbortController()
  private headers = new Headers()
  private target = { method: '', url: '' }

  open(method: string, url: string) {
    this.target = { method, url }
  }
  setRequestHeader(name: string, value: string) {
    this.headers.set(name, value)
  }
  send(body: FormData) {
    const { url, method } = this.target
    void fetch(url, { method, headers: this.headers, body, signal: this.controller.signal })
      .then(async (response) => {
        this.responseText = await response.text()
        this.status = response.status
        this.onload?.()
      })
      .catch(() => undefined)
      .then(() => this.onloadend?.())
  }
  abort() {
    this.controller.abort()
  }
}
