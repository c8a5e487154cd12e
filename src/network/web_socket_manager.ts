import { reactive } from 'vue'
import { readJson, writeJson } from '@/kernel/json'
import { logger, reportError } from '@/kernel/logger'
import { ApiUrls } from './api_urls'

type Payload = Record<string, unknown>

const HEARTBEAT = 20_000
/** How long received frames may hold up the page before it is drawn again. */
const SLICE = 8

const nextFrame = (work: () => void) => (document.hidden ? setTimeout(work) : requestAnimationFrame(work))

/** The one push channel of the run: opened at start, for guests and players alike, and reopened whenever it drops. */
export class WebSocketManager {
  static readonly instace = new WebSocketManager()

  /** Takes every frame that is not a pong. */
  static onFrame: (frame: { type: string; payload: unknown }) => void = () => {}

  serverUrl = ''
  readonly reconnectDelay = 1000
  initPayload: Payload = {}
  channelKey = ''

  private readonly state = reactive({ isConnected: false })
  private manualClose = false
  private channel: WebSocket | null = null
  private heartbeatTimer: ReturnType<typeof setInterval> | undefined
  private reconnectTimer: ReturnType<typeof setTimeout> | undefined
  private received: string[] = []

  private constructor() {}

  get isConnected() {
    return this.state.isConnected
  }

  init() {
    const scheme =
      globalThis.location?.protocol === 'http:' && location.host === ApiUrls.baseDomainUrl ? 'ws' : 'wss'
    this.serverUrl = `${scheme}://${ApiUrls.baseDomainUrl}/api/websocket`
    this.manualClose = false
    this.startConnection()
  }

  /** Opens a fresh connection after the delay; asked for again in the meantime, it stays with one. */
  reconnect() {
    this.manualClose = false
    this.reconnectTimer ??= setTimeout(() => this.startConnection(), this.reconnectDelay)
  }

  disconnect() {
    logger.logs('断开连接')
    this.manualClose = true
    this.drop()
  }

  /** Tells the server who plays; said again after every reconnection, unless it is empty. */
  async sendAccessToken(payload: Payload) {
    this.initPayload = payload
    this.sendInit(payload)
  }

  /** Tells the server which site a guest looks at. */
  async sendPlatformInfo(payload: Payload) {
    this.sendInit(payload)
  }

  subcribeChannel(roomKey: string) {
    this.channelKey = roomKey
    this.send({ type: 'subscribe_chat_room', keys: [roomKey] })
  }

  unSucribeChannel(roomKey: string) {
    this.send({ type: 'complete_chat_room', keys: [roomKey] })
  }

  sendHeartbeat() {
    if (this.isConnected) this.send({ type: 'ping' })
  }

  private sendInit(payload: Payload) {
    try {
      this.send({ type: 'connection_init', payload })
      logger.logs('处理连接成功-发送登录信息')
    } catch (error) {
      logger.logs(`连接异常错误: ${String(error)}`)
      // While a connection is being made, it will say so itself as soon as it stands.
      if (this.channel?.readyState !== WebSocket.CONNECTING) this.lost()
    }
  }

  private send(frame: Payload) {
    if (this.channel?.readyState !== WebSocket.OPEN) throw new Error('The push channel is not open')
    this.channel.send(writeJson(frame))
  }

  /** Ends the current connection; whatever it still reports concerns nobody. */
  private drop() {
    this.state.isConnected = false
    clearInterval(this.heartbeatTimer)
    clearTimeout(this.reconnectTimer)
    this.reconnectTimer = undefined
    const old = this.channel
    this.channel = null
    old?.close()
  }

  private lost() {
    this.state.isConnected = false
    clearInterval(this.heartbeatTimer)
    if (!this.manualClose) this.reconnect()
  }

  private startConnection() {
    this.drop()
    let channel: WebSocket
    try {
      channel = new WebSocket(this.serverUrl)
    } catch (error) {
      logger.logs(`连接异常错误: ${String(error)}`)
      return this.lost()
    }
    this.channel = channel
    const current = (work: (event: Event) => void) => (event: Event) => {
      if (this.channel === channel) work(event)
    }
    channel.onopen = current(() => this.opened())
    channel.onmessage = current((event) => this.receive(String((event as MessageEvent).data)))
    channel.onclose = current(() => {
      logger.logs('WebSocket 连接已关闭')
      this.lost()
    })
  }

  private opened() {
    logger.logs('===建立连接===')
    this.state.isConnected = true
    this.heartbeatTimer = setInterval(() => this.sendHeartbeat(), HEARTBEAT)
    if (Object.keys(this.initPayload).length) this.sendInit(this.initPayload)
    if (this.channelKey) this.subcribeChannel(this.channelKey)
  }

  private receive(text: string) {
    this.received.push(text)
    if (this.received.length === 1) nextFrame(() => this.dispatch())
  }

  /** A burst is worked off in slices, with the page drawn between them. */
  private dispatch() {
    const end = performance.now() + SLICE
    let done = 0
    while (done < this.received.length && (performance.now() < end || done === 0))
      try {
        const frame = readJson(this.received[done++]!) as { type: string; payload: unknown }
        if (frame.type !== 'pong') WebSocketManager.onFrame(frame)
      } catch (error) {
        reportError(error)
      }
    this.received = this.received.slice(done)
    if (this.received.length) nextFrame(() => this.dispatch())
  }
}
