import { reactive } from 'vue'
import { readJson, writeJson } from '@/kernel/json'
import { logger, reportError } from '@/kernel/logger'
import { settings } from '@/platform/settings'
import { ApiUrls } from './api_urls'
import { PushLine } from './push_line'

type Payload = Record<string, unknown>

const HEARTBEAT = 20_000
/** How long the server may take to answer a ping before the app reconnects. Ignored if it has never answered one. */
const PING_TIMEOUT = 10_000
/** How long a connection may take to open. */
const OPENING = 20_000
/** How long `settled()` waits for the answer to its ping. */
const MOMENT = 2000
/** How long received messages are handled, in milliseconds, before the page is drawn again. */
const SLICE = 8

const isEmpty = (payload: Payload) => !Object.keys(payload).length
const nextFrame = (work: () => void) => (document.hidden ? setTimeout(work) : requestAnimationFrame(work))

/** The app's push channel. It opens at start, also for guests, and reconnects whenever the connection drops. */
export class WebSocketManager {
  static readonly instace = new WebSocketManager()

  /** Called with every message except the answers to pings. */
  static onFrame: (frame: { type: string; payload: unknown }) => void = () => {}

  serverUrl = ''
  readonly reconnectDelay = 1000
  initPayload: Payload = {}
  channelKey = ''

  private readonly _state = reactive({ isConnected: false })
  private _manualClose = false
  private _answersPings = false
  private _channel: PushLine | null = null
  /** The message that tells the server which site a guest is visiting, kept until it can be sent. */
  private _unsaid: Payload = {}
  private _heartbeatTimer: ReturnType<typeof setInterval> | undefined
  private _answerTimer: ReturnType<typeof setTimeout> | undefined
  private _reconnectTimer: ReturnType<typeof setTimeout> | undefined
  private _received: string[] = []
  /** One callback for each ping that has no answer yet, in the order of sending. */
  private _answered: (() => void)[] = []

  private constructor() {
    // A hidden page draws no frames, so the messages that wait for the next frame are handled now.
    globalThis.document?.addEventListener('visibilitychange', () => this._dispatch())
  }

  get isConnected() {
    return this._state.isConnected
  }

  init() {
    const scheme = settings.server.startsWith('http:') ? 'ws' : 'wss'
    this.serverUrl = `${scheme}://${ApiUrls.baseDomainUrl}/api/websocket`
    this._manualClose = false
    this._startConnection()
  }

  /** Opens a new connection after a delay, unless one is opening already. */
  reconnect() {
    this._manualClose = false
    if (this._channel?.state === 'connecting') return
    this._reconnectTimer ??= setTimeout(() => this._startConnection(), this.reconnectDelay)
  }

  disconnect() {
    logger.logs('断开连接')
    this._manualClose = true
    // The messages that are not handled yet may belong to a player who has just logged out.
    this._received = []
    this._drop()
  }

  /** Sends the player's token to the server, now and after every reconnection. An empty payload logs him out. */
  async sendAccessToken(payload: Payload) {
    this.initPayload = payload
    this._unsaid = {}
    this._sendInit(payload)
  }

  /** Tells the server which site a guest is visiting. Not repeated after a reconnection. */
  async sendPlatformInfo(payload: Payload) {
    this._unsaid = payload
    this._sendInit(payload)
  }

  subcribeChannel(roomKey: string) {
    this.channelKey = roomKey
    this._send({ type: 'subscribe_chat_room', keys: [roomKey] })
  }

  unSucribeChannel(roomKey: string) {
    this._send({ type: 'complete_chat_room', keys: [roomKey] })
  }

  sendHeartbeat() {
    if (!this.isConnected) return
    this._ping()
    logger.logs('处理心跳消息到服务器{"type":"ping"}')
    if (this._answersPings) this._answerTimer ??= setTimeout(() => this._startConnection(), PING_TIMEOUT)
  }

  /**
   * Resolves once the server has handled all messages that were sent so far. Wait for this between joining a chat room and
   * loading its history, so that no chat message is missed. Resolves at once when offline.
   */
  async settled() {
    if (!this.isConnected) return
    await new Promise<void>((done) => {
      this._ping(done)
      setTimeout(done, MOMENT)
    })
  }

  private _ping(answered = () => {}) {
    this._answered.push(answered)
    this._send({ type: 'ping' })
  }

  private _sendInit(payload: Payload) {
    try {
      if (!this._send({ type: 'connection_init', payload })) return
      this._unsaid = {}
      logger.logs('处理连接成功-发送登录信息')
    } catch (error) {
      logger.logs(`连接异常错误: ${String(error)}`)
      this._lost()
    }
  }

  /**
   * Sends a message. While connecting, it sends nothing and returns `false`; `_opened()` then sends the current login, site
   * and chat room.
   */
  private _send(frame: Payload): boolean {
    if (this._channel?.state === 'connecting') return false
    if (this._channel?.state !== 'open') throw new Error('The push channel is not open')
    this._channel.send(writeJson(frame))
    return true
  }

  private _startConnection() {
    this._drop()
    const channel = new PushLine(this.serverUrl)
    this._channel = channel
    channel.onopen = () => {
      if (this._channel === channel) this._opened()
    }
    channel.onframes = (frames) => {
      if (this._channel === channel) this._receive(frames)
    }
    channel.onclose = () => {
      if (this._channel !== channel) return
      logger.logs('WebSocket 连接已关闭')
      this._lost()
    }
    this._answerTimer = setTimeout(() => this._startConnection(), OPENING)
  }

  private _opened() {
    logger.logs('===建立连接===')
    this._clearAnswerTimer()
    this._state.isConnected = true
    this._heartbeatTimer = setInterval(() => this.sendHeartbeat(), HEARTBEAT)
    const payload = isEmpty(this.initPayload) ? this._unsaid : this.initPayload
    if (!isEmpty(payload)) this._sendInit(payload)
    if (this.channelKey) this.subcribeChannel(this.channelKey)
  }

  private _lost() {
    this._rest()
    if (!this._manualClose) this.reconnect()
  }

  /** Closes the current connection and ignores its events from now on. */
  private _drop() {
    this._rest()
    clearTimeout(this._reconnectTimer)
    this._reconnectTimer = undefined
    // Close it even if it is still opening. Otherwise the next connection would have to wait for it, because Chromium opens
    // only one at a time to the same server.
    this._channel?.close()
    this._channel = null
  }

  private _rest() {
    this._state.isConnected = false
    clearInterval(this._heartbeatTimer)
    for (const answered of this._answered.splice(0)) answered()
    this._clearAnswerTimer()
  }

  private _clearAnswerTimer() {
    clearTimeout(this._answerTimer)
    this._answerTimer = undefined
  }

  private _receive(frames: string[]) {
    this._clearAnswerTimer()
    if (!this._received.length) nextFrame(() => this._dispatch())
    this._received.push(...frames)
  }

  /** Handles the received messages in slices of a few milliseconds, with the page drawn between them. */
  private _dispatch() {
    const end = document.hidden ? Infinity : performance.now() + SLICE
    let done = 0
    while (done < this._received.length && (done === 0 || performance.now() < end))
      try {
        const frame = readJson(this._received[done++]!) as { type: string; payload: unknown }
        if (frame.type === 'pong') {
          this._answersPings = true
          this._answered.shift()?.()
        } else WebSocketManager.onFrame(frame)
      } catch (error) {
        reportError(error)
      }
    this._received = this._received.slice(done)
    if (this._received.length) nextFrame(() => this._dispatch())
  }
}
