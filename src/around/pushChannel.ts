import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {webBaseAddress} from '@/core/request/addresses';

const HEARTBEAT_INTERVAL = 300_000;
const CONNECTION_CHECK_INTERVAL = 60_000;
const INACTIVITY_TIMEOUT = 420_000;
const MAX_RECONNECT_ATTEMPTS = 15;
const RECONNECT_BASE_DELAY = 3000;
const MAX_RECONNECT_DELAY = 60_000;
const BUFFER_SIZE = 100;
const BUFFER_RETENTION = 600_000;
const POLLING_INTERVAL = 2000;
const BUFFER_DELIVERY_DELAY = 1000;

const EVENT_TYPES = ['ready', 'update_session', 'finish', 'status', 'generate_status', 'message', 'delete'];

/** An event as it came: from the stream, or one record of a poll. */
export interface PushEvent {
  type?: string;
  id?: string | number;
  data?: unknown;
}

type PushListener = (event: PushEvent) => void;

interface BufferedEvent {
  eventType: string;
  event: PushEvent;
  timestamp: number;
}

type Timer = ReturnType<typeof setTimeout> | null;

/**
 * Keeps one push channel per user open: an event stream, or a poll where the platform has no client for one.
 * A lost channel is opened again after a growing pause.
 */
export class SSEManager {
  eventSource: EventSource | null = null;
  isConnected = false;
  reconnectAttempts = 0;
  readonly maxReconnectAttempts = MAX_RECONNECT_ATTEMPTS;
  reconnectTimer: Timer = null;
  heartbeatTimer: Timer = null;
  connectionCheckTimer: Timer = null;
  lastActivityTime = 0;
  lastHeartbeatTime = 0;
  connectionStartTime = 0;
  readonly listeners = new Map<string, Set<PushListener>>();
  dataBuffer: BufferedEvent[] = [];
  readonly maxBufferSize = BUFFER_SIZE;

  private pollingTimer: Timer = null;
  private deliveryTimer: Timer = null;
  private userId: string | null = null;
  private lastEventId = '';
  /** Moves on whenever polling starts or stops, so that a poll under way at that moment counts no more. */
  private pollingRun = 0;

  async connect(userId: string): Promise<void> {
    if (this.isConnected || this.eventSource) {
      console.debug('SSE already connected, skipping...');
      return;
    }
    this.userId = userId;
    this.connectionStartTime = Date.now();
    this.stopWatching();
    const address = `${webBaseAddress}/sse?channel=user_${userId}`;
    console.debug('Connecting to SSE at:', address);
    if (typeof EventSource === 'undefined') {
      console.debug('EventSource not supported, using polling mode');
      this.markConnected();
      this.startPolling(userId);
      this.startWatching();
      return;
    }
    try {
      this.openStream(address);
    } catch (failure) {
      console.error('Failed to create SSE connection:', failure);
      this.handleConnectionLoss();
    }
  }

  disconnect(): void {
    this.dropConnection();
    this.reconnectTimer = cancel(this.reconnectTimer);
    this.reconnectAttempts = 0;
    this.userId = null;
    this.lastEventId = '';
    this.listeners.clear();
    this.dataBuffer = [];
    console.debug('SSE connection disconnected');
  }

  addListener(eventType: string, listener: PushListener): void {
    const listeners = this.listeners.get(eventType) ?? new Set();
    this.listeners.set(eventType, listeners.add(listener));
  }

  removeListener(eventType: string, listener: PushListener): void {
    const listeners = this.listeners.get(eventType);
    listeners?.delete(listener);
    if (listeners?.size === 0) this.listeners.delete(eventType);
  }

  getConnectionStatus() {
    const now = Date.now();
    return {
      isConnected: this.isConnected,
      lastActivity: now - this.lastActivityTime,
      connectionUptime: this.isConnected ? now - this.connectionStartTime : 0,
      reconnectAttempts: this.reconnectAttempts,
    };
  }

  private openStream(address: string): void {
    const stream = new EventSource(address, {withCredentials: true});
    this.eventSource = stream;
    this.markConnected();
    for (const eventType of EVENT_TYPES) {
      stream.addEventListener(eventType, event => this.handleEvent(event));
    }
    stream.addEventListener('open', () => {
      console.debug('SSE connection opened');
      this.touch();
      this.startWatching();
    });
    stream.addEventListener('error', failure => {
      console.error('SSE Error:', failure);
      this.handleConnectionLoss();
    });
  }

  private markConnected(): void {
    this.isConnected = true;
    this.reconnectAttempts = 0;
    this.touch();
  }

  private touch(): void {
    this.lastActivityTime = Date.now();
    this.lastHeartbeatTime = this.lastActivityTime;
  }

  private startWatching(): void {
    this.startHeartbeat();
    this.startConnectionCheck();
    this.deliveryTimer = cancel(this.deliveryTimer);
    this.deliveryTimer = setTimeout(() => this.processBufferedData(), BUFFER_DELIVERY_DELAY);
  }

  private stopWatching(): void {
    this.heartbeatTimer = cancel(this.heartbeatTimer);
    this.connectionCheckTimer = cancel(this.connectionCheckTimer);
    this.pollingTimer = cancel(this.pollingTimer);
    this.deliveryTimer = cancel(this.deliveryTimer);
    this.pollingRun++;
  }

  private handleEvent(event: PushEvent): void {
    this.lastActivityTime = Date.now();
    if (this.isConnected) this.notifyListeners(event);
    else this.addToBuffer(event);
  }

  private notifyListeners(event: PushEvent): void {
    const eventType = event.type || 'message';
    for (const listener of this.listeners.get(eventType) ?? []) {
      try {
        listener(event);
      } catch (failure) {
        console.error(`Error in SSE listener for ${eventType}:`, failure);
      }
    }
  }

  private addToBuffer(event: PushEvent): void {
    this.cleanupExpiredData();
    const newest = {eventType: event.type || 'message', event, timestamp: Date.now()};
    this.dataBuffer = [...this.dataBuffer, newest].slice(-BUFFER_SIZE);
  }

  private cleanupExpiredData(): void {
    const oldestKept = Date.now() - BUFFER_RETENTION;
    this.dataBuffer = this.dataBuffer.filter(({timestamp}) => timestamp >= oldestKept);
  }

  private processBufferedData(): void {
    if (this.dataBuffer.length === 0) return;
    console.debug(`Processing ${this.dataBuffer.length} buffered events`);
    // Events are appended as they come, so the oldest stand first.
    const entries = this.dataBuffer;
    this.dataBuffer = [];
    for (const {event} of entries) this.notifyListeners(event);
  }

  private startPolling(userId: string): void {
    this.pollingTimer = cancel(this.pollingTimer);
    const run = ++this.pollingRun;
    const poll = async () => {
      try {
        const events = await this.fetchEvents(userId);
        if (run !== this.pollingRun) return;
        for (const event of events) {
          this.lastEventId = String(event.id ?? '');
          this.handleEvent(event);
        }
        // A listener may have disconnected meanwhile.
        if (run === this.pollingRun) this.pollingTimer = setTimeout(poll, POLLING_INTERVAL);
      } catch (failure) {
        if (run !== this.pollingRun) return;
        console.error('Polling error:', failure);
        this.handleConnectionLoss();
      }
    };
    void poll();
  }

  private async fetchEvents(userId: string): Promise<PushEvent[]> {
    const token = await getGlobalAuthTokenStorage().getAccessToken();
    const address = `${webBaseAddress}/sse/poll?channel=user_${userId}&lastEventId=${this.lastEventId}`;
    const headers = {Authorization: `Bearer ${token ?? ''}`, Accept: 'application/json'};
    const reply = await fetch(address, {headers});
    if (!reply.ok) return [];
    return ((await reply.json()) as {events?: PushEvent[]}).events ?? [];
  }

  private startHeartbeat(): void {
    this.heartbeatTimer = cancel(this.heartbeatTimer);
    this.heartbeatTimer = setTimeout(() => {
      if (!this.isConnected) return;
      if (Date.now() - this.lastActivityTime > INACTIVITY_TIMEOUT) {
        console.warn('SSE connection appears to be inactive, reconnecting...');
        this.handleConnectionLoss();
        return;
      }
      console.debug('SSE heartbeat sent');
      this.lastHeartbeatTime = Date.now();
      this.startHeartbeat();
    }, HEARTBEAT_INTERVAL);
  }

  private startConnectionCheck(): void {
    this.connectionCheckTimer = cancel(this.connectionCheckTimer);
    this.connectionCheckTimer = setTimeout(() => {
      if (!this.isConnected) return;
      const silence = Date.now() - this.lastActivityTime;
      if (silence > INACTIVITY_TIMEOUT) {
        console.warn('SSE connection appears to be inactive for', silence, 'ms, reconnecting...');
        this.handleConnectionLoss();
        return;
      }
      this.startConnectionCheck();
    }, CONNECTION_CHECK_INTERVAL);
  }

  private dropConnection(): void {
    this.isConnected = false;
    this.eventSource?.close();
    this.eventSource = null;
    this.stopWatching();
  }

  private handleConnectionLoss(): void {
    this.dropConnection();
    const {userId} = this;
    if (userId === null) return;
    if (this.reconnectAttempts >= MAX_RECONNECT_ATTEMPTS) {
      console.error('Max reconnection attempts reached');
      return;
    }
    this.reconnectAttempts++;
    console.debug(`Reconnection attempt ${this.reconnectAttempts}/${MAX_RECONNECT_ATTEMPTS}`);
    const delay = Math.min(MAX_RECONNECT_DELAY, RECONNECT_BASE_DELAY * 2 ** (this.reconnectAttempts - 1));
    this.reconnectTimer = cancel(this.reconnectTimer);
    this.reconnectTimer = setTimeout(() => {
      this.reconnectTimer = null;
      console.debug(`Attempting to reconnect to SSE (delay: ${delay}ms)...`);
      void this.connect(userId);
    }, delay);
  }
}

function cancel(timer: Timer): null {
  if (timer !== null) clearTimeout(timer);
  return null;
}

export const createSSEManager = (): SSEManager => new SSEManager();

let manager: SSEManager | null = null;

/** For code around the app. */
export function getSSEManager(): SSEManager {
  manager ??= createSSEManager();
  return manager;
}

/** For code around the app. */
export function cleanupSSEManager(): void {
  manager?.disconnect();
  manager = null;
}
