/*
 * Finds the binding for a request, makes its object if need be and sees to it that users end
 * before what they need. Each binding becomes one shared source, listed in the registry under all
 * its contracts, so that these lead to the same object. A request goes from Get to MakeOnce or
 * MakeAnew, then through Make and Initialise, and from there back into Get for what the object
 * itself needs. This recursion can change the registry and made_ half-way through a request.
 * Dispose walks made_ backwards, and the destructor frees the objects afterwards.
 */
#include "engine/container/container.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/container/bindings.h"
#include "engine/log/log.h"
#include "engine/text/demangle.h"

namespace OrvikGames::Tamsic {
namespace {

// Gives a variable another value for as long as this object lives.
template <class T>
class Meanwhile {
 public:
  Meanwhile(T& variable, T value) : variable_(variable), before_(std::exchange(variable, value)) {}
  Meanwhile(const Meanwhile&) = delete;
  Meanwhile& operator=(const Meanwhile&) = delete;
  // Runs on an exception as well, so a failed attempt leaves no source marked as busy and the next
  // request can try again.
  ~Meanwhile() { variable_ = before_; }

 private:
  T& variable_;
  const T before_;
};

// "ClanChatService needs IClansService 'x', which is not bound."
std::logic_error Refusal(const std::type_info* asker, const std::type_info& contract, const BindingId& id,
                         std::string_view reason) {
  std::string text = asker ? TypeName(*asker) + " needs " : "";
  text += TypeName(contract);
  if (id != BindingId()) text += " '" + id.ToText() + "'";
  return std::logic_error(text.append(asker ? ", which " : " ").append(reason));
}

// Views that contain views of their own kind stay far below this.
constexpr int greatest_depth = 100;

}  // namespace

// A binding at work.
struct Container::Source : BindingCore {
  bool is_initialised = false;
  // A step of making the single object is under way.
  bool is_busy = false;
  // Requests under way, each from within the one before.
  int depth = 0;
};

// One way that leads to a source.
struct Container::Entry {
  BindingId id;
  BindingContract contract;
  Shared<Source> source;
};

// Each list runs from the oldest binding to the newest, and one source can stand in several lists.
struct Container::Registry {
  // Searches from the end, so a later binding hides an earlier one with the same id. The pointer
  // is good only until that list changes.
  const Entry* Newest(std::type_index contract, const BindingId& id) const {
    const auto list = entries.find(contract);
    if (list == entries.end()) return nullptr;
    const auto entry =
        std::find_if(list->second.rbegin(), list->second.rend(), [&](const Entry& entry) { return entry.id == id; });
    return entry == list->second.rend() ? nullptr : &*entry;
  }

  // The result holds what was removed until the list is in order: an object that ends may unbind others.
  template <class Condition>
  [[nodiscard]] std::vector<Entry> Remove(std::type_index contract, Condition condition) {
    std::vector<Entry> removed;
    const auto list = entries.find(contract);
    if (list == entries.end()) return removed;
    std::copy_if(list->second.begin(), list->second.end(), std::back_inserter(removed), condition);
    std::erase_if(list->second, condition);
    return removed;
  }

  std::unordered_map<std::type_index, std::vector<Entry>> entries;
};

// The registry is shared so that a Subscription from Bind can watch it weakly and outlive the
// container.
Container::Container(Container* parent) : parent_(parent), registry_(std::make_shared<Registry>()) {}

// By now the container is complete, so its destructor cleans up if an eager binding fails.
Container::Container(Bindings bindings) : Container(nullptr) {
  Install(std::move(bindings));
}
Container::Container(Container& parent, Bindings bindings) : Container(&parent) {
  Install(std::move(bindings));
}

void Container::Install(Bindings bindings) {
  // The address is bound without ownership, so the container does not keep itself alive.
  bindings.Instance(this);
  std::vector<Shared<Source>> eager;
  for (BindingCore& core : bindings.cores_) {
    if (core.contracts.empty()) core.Add(core.own_class);
    const auto source = std::make_shared<Source>(Source{std::move(core)});
    for (const BindingContract& contract : source->contracts) {
      registry_->entries[*contract.type].push_back({source->id, contract, source});
    }
    if (source->eager) eager.push_back(source);
  }
  // Waits until the whole table is registered, since an eager object may need a binding that comes
  // later in it. Given instances pass through here too, which puts them in made_ and so within
  // reach of Dispose.
  for (const auto& source : eager) MakeOnce(source);
}

void Container::Dispose() {
  // Looks at made_ afresh each time, because an object may cause others to be made while it is
  // disposed. Each source moves to disposed_ first: its object stays alive for those still to
  // come, and a second call does not dispose it again.
  while (!made_.empty()) {
    const Source& source = *disposed_.emplace_back(std::move(made_.back()));
    made_.pop_back();
    Log::Guard([&] {
      if (!source.as_disposable) return;
      if (void* const object = source.as_disposable(source.object.get())) static_cast<IDisposable*>(object)->Dispose();
    });
  }
}

Container::~Container() {
  Dispose();
  // An object that asks for another one while it is freed must not bring that back.
  const auto entries = std::exchange(registry_->entries, {});
  // Frees in the order of disposal. Objects bound at run time are not in this list; their sources
  // go with the local entries when the destructor ends.
  for (const auto& source : disposed_) source->object.reset();
}

bool Container::IsBound(std::type_index contract, const BindingId& id) const {
  return registry_->Newest(contract, id) || (parent_ && parent_->IsBound(contract, id));
}

Shared<void> Container::Find(std::type_index contract, const BindingId& id) {
  // Asks as one who may change the object, so a binding to a constant throws here.
  if (const Entry* const entry = registry_->Newest(contract, id)) return Get(*entry, false, nullptr).object;
  return parent_ ? parent_->Find(contract, id) : nullptr;
}

Container::Found Container::Get(const Dependency& dependency, const BindingId& id, const std::type_info* asker) {
  if (dependency.form == Dependency::Form::List) {
    const auto list = std::make_shared<SharedObjects>();
    AddAll(dependency, asker, *list);
    return {list};
  }
  for (Container* container = this; container; container = container->parent_) {
    const Entry* const entry = container->registry_->Newest(*dependency.contract, id);
    // The container that holds the binding also makes the object, so its needs are looked up from
    // there and not from the container that was asked.
    if (entry) return container->Get(*entry, dependency.constant, asker);
  }
  if (dependency.form == Dependency::Form::Pointer) return {};
  throw Refusal(asker, *dependency.contract, id, "is not bound.");
}

// Takes the entry by value: making the object may bind or unbind others, which could move or
// remove the one in the registry.
Container::Found Container::Get(Entry entry, bool constant, const std::type_info* asker) {
  const auto& [id, contract, source] = entry;
  if (contract.constant && !constant) {
    throw Refusal(asker, *contract.type, id, "is bound as a constant.");
  }
  // Without an object there is nothing to hand out yet. Once it exists and is merely being
  // initialised, the request goes through, which is what lets circles close.
  if (source->is_busy && !source->object) {
    throw Refusal(asker, *contract.type, id, "is still being made. Let a second function initialise it.");
  }
  if (source->depth == greatest_depth) {
    throw Refusal(asker, *contract.type, id, "is made anew for each request and needs itself.");
  }
  const auto object = source->per_request ? MakeAnew(*source) : MakeOnce(source);
  // Shares ownership of the whole object but points to the part that the contract names, whose
  // address can differ under multiple inheritance.
  return {Shared<void>(object, contract.cast(object.get())), source->per_request};
}

void Container::AddAll(const Dependency& dependency, const std::type_info* asker, SharedObjects& list) {
  if (parent_) parent_->AddAll(dependency, asker, list);
  const auto found = registry_->entries.find(*dependency.contract);
  if (found == registry_->entries.end()) return;
  const std::vector<Entry> entries = found->second;  // making an object may bind others
  for (const Entry& entry : entries) list.push_back(Get(entry, dependency.constant, asker).object);
}

Shared<void> Container::MakeOnce(const Shared<Source>& source) {
  if (!source->object) {
    const Meanwhile busy(source->is_busy, true);
    source->object = Make(*source);
    // Listed before it is initialised, so that it is disposed and freed even if that fails.
    made_.push_back(source);
  }
  if (!source->is_initialised && !source->is_busy) {
    const Meanwhile busy(source->is_busy, true);
    Initialise(*source, source->object);
    source->is_initialised = true;
    // What it needs was made later, but must also end later.
    std::erase(made_, source);
    // If A needs B, made_ grows from A to A, B and becomes B, A here. Dispose then starts with A,
    // while B is still usable.
    made_.push_back(source);
  }
  return source->object;
}

Shared<void> Container::MakeAnew(Source& source) {
  // Counts through initialisation as well, since a need of the new object can lead back to this
  // source. Get stops at the limit before the stack runs out.
  const Meanwhile busy(source.depth, source.depth + 1);
  auto object = Make(source);
  Initialise(source, object);
  return object;
}

Shared<void> Container::Make(const Source& source) {
  Injection injection(*this, source.maker.dependencies, source.own_class.type);
  auto object = source.maker.call(source.make_function.get(), injection.Found());
  if (!object) throw std::logic_error("The function for " + TypeName(*source.own_class.type) + " returned nothing.");
  // Only now is there an owner for the parts made for this call. Until then the injection holds
  // them, and releases them if the function throws.
  injection.KeepWith(object);
  return object;
}

void Container::Initialise(const Source& source, const Shared<void>& object) {
  // Member needs and OnInitialise come first, so the function from the binding meets an object
  // that has them.
  if (source.as_needy) Inject(*source.as_needy(object.get()), object);
  if (!source.initialiser.call) return;
  Injection injection(*this, source.initialiser.dependencies, source.own_class.type);
  // The owner exists already, so it takes the parts before the call, and they stay alive even if
  // the function stores their addresses and then throws.
  injection.KeepWith(object);
  source.initialiser.call(source.initialise_function.get(), object.get(), injection.Found());
}

void Container::Inject(HasNeeds& object, const Shared<void>& owner) {
  Supply(object, object.last_need_, owner);
  object.OnInitialise();
}

bool Container::HasAllFor(const HasNeeds& object) const {
  for (const AnyNeed* need = object.last_need_; need; need = need->earlier_) {
    const Dependency& dependency = need->dependency_;
    // Other forms are passed over. The check only looks up bindings, in the parents too, and makes
    // nothing.
    const bool must_be_bound = dependency.form == Dependency::Form::Reference;
    if (must_be_bound && !IsBound(*dependency.contract, dependency.Id())) return false;
  }
  return true;
}

// In the order of the members.
void Container::Supply(const HasNeeds& object, AnyNeed* last, const Shared<void>& owner) {
  if (!last) return;
  // The needs are chained from the last member to the first, so the recursion goes to the far end
  // before it supplies anything.
  Supply(object, last->earlier_, owner);
  const auto [found, is_new] = Get(last->dependency_, last->dependency_.Id(), &typeid(object));
  // The need gets a bare address, so something else must hold an object that was made just for it.
  if (is_new) KeepWith(owner, found);
  last->object_ = found.get();
}

void Container::KeepWith(const Shared<void>& owner, Shared<void> part) {
  // Finds the deleter only if OwnObject created the owner. Otherwise, or without an owner, the
  // part goes into made_ under a source of its own, which has nothing to dispose and merely holds
  // it.
  if (auto* const deleter = std::get_deleter<PartsDeleter>(owner)) {
    deleter->parts.push_back(std::move(part));
  } else {
    made_.push_back(std::make_shared<Source>());
    made_.back()->object = std::move(part);
  }
}

Subscription Container::Bind(const std::type_info& contract, Shared<void> object, const BindingId& id) {
  const auto source = std::make_shared<Source>();
  source->object = std::move(object);
  // Marked as finished, so MakeOnce hands it out untouched and never enters it in made_: the
  // container does not dispose it.
  source->is_initialised = true;
  // Kept until the function returns, when the new entry is in place. A replaced single that was
  // already made also stays in made_ until the container ends.
  const auto replaced = registry_->Remove(contract, [&](const Entry& entry) { return entry.id == id; });
  registry_->entries[contract].push_back({id, {&contract, false, [](void* same) { return same; }}, source});
  // Looks for its own source, not for the id, so it leaves a successor alone. If the container or
  // the source is gone, it does nothing.
  return Subscription([&contract, registry = std::weak_ptr(registry_), source = std::weak_ptr(source)] {
    const auto open = registry.lock();
    const auto bound = source.lock();
    if (!open || !bound) return;
    const auto removed = open->Remove(contract, [&](const Entry& entry) { return entry.source == bound; });
  });
}

}  // namespace OrvikGames::Tamsic
