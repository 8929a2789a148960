import Capacitor
import Foundation

/// One socket, opened with the cookies that the app's requests to the same host have been given.
final class LiveSocket: NSObject, URLSessionWebSocketDelegate {
    private static let pingInterval: TimeInterval = 15
    /// A home can be quiet for days; whether it is still there the pings find out.
    private static let quietLimit: TimeInterval = 7 * 24 * 60 * 60

    private let call: CAPPluginCall
    private var session: URLSession?
    private var task: URLSessionWebSocketTask?
    private var hasEnded = false
    private var awaitsPong = false

    init(call: CAPPluginCall) {
        self.call = call
    }

    func open(_ address: URL, origin: String) {
        var request = URLRequest(url: address)
        request.timeoutInterval = LiveSocket.quietLimit
        request.httpShouldHandleCookies = false
        for (name, value) in HTTPCookie.requestHeaderFields(with: cookies(for: address)) {
            request.setValue(value, forHTTPHeaderField: name)
        }
        request.setValue(origin, forHTTPHeaderField: "Origin")

        let configuration = URLSessionConfiguration.ephemeral
        configuration.timeoutIntervalForRequest = LiveSocket.quietLimit
        // The session holds this object until the socket has ended.
        let session = URLSession(configuration: configuration, delegate: self, delegateQueue: nil)
        let task = session.webSocketTask(with: request)
        self.session = session
        self.task = task
        task.resume()
        receive(from: task)
    }

    func close() {
        task?.cancel(with: .normalClosure, reason: nil)
    }

    private func cookies(for address: URL) -> [HTTPCookie] {
        var parts = URLComponents(url: address, resolvingAgainstBaseURL: false)
        parts?.scheme = "http"
        return parts?.url.flatMap { HTTPCookieStorage.shared.cookies(for: $0) } ?? []
    }

    private func receive(from task: URLSessionWebSocketTask) {
        task.receive { [weak self] result in
            guard let self = self else { return }
            switch result {
            case .success(let message):
                if case .string(let text) = message { self.tell("message", text) }
                self.receive(from: task)
            case .failure:
                self.end(failed: true)
            }
        }
    }

    /// A module that loses its power closes nothing: a ping without an answer does it in its place.
    private func pingLater() {
        DispatchQueue.global().asyncAfter(deadline: .now() + LiveSocket.pingInterval) { [weak self] in
            // All other events of the socket come through this queue too.
            self?.session?.delegateQueue.addOperation { self?.ping() }
        }
    }

    private func ping() {
        guard !hasEnded, let task = task else { return }
        if awaitsPong {
            task.cancel()
            end(failed: true)
            return
        }
        awaitsPong = true
        task.sendPing { [weak self] error in
            if error == nil { self?.awaitsPong = false }
        }
        pingLater()
    }

    func end(failed: Bool) {
        guard !hasEnded else { return }
        hasEnded = true
        if failed { tell("error") }
        call.keepAlive = false
        tell("close")
        session?.finishTasksAndInvalidate()
    }

    private func tell(_ type: String, _ text: String = "") {
        call.resolve(["type": type, "text": text])
    }

    // MARK: - URLSessionWebSocketDelegate

    func urlSession(
        _ session: URLSession,
        webSocketTask: URLSessionWebSocketTask,
        didOpenWithProtocol protocolName: String?
    ) {
        tell("open")
        pingLater()
    }

    func urlSession(
        _ session: URLSession,
        webSocketTask: URLSessionWebSocketTask,
        didCloseWith closeCode: URLSessionWebSocketTask.CloseCode,
        reason: Data?
    ) {
        end(failed: false)
    }

    func urlSession(_ session: URLSession, task: URLSessionTask, didCompleteWithError error: Error?) {
        end(failed: error != nil)
    }
}
